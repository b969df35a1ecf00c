import { go } from '../../ui/navigation'

/** Opens the search for new devices. */
export const addDevice = () => go('/autosearch')
