import { DEVICE_TYPE_R600 } from '../../devices/kinds/codes'
import { go } from '../../ui/navigation'

/** Opens the search for new devices. */
export const addDevice = () => go('/autosearch', { deviceType: DEVICE_TYPE_R600 })
