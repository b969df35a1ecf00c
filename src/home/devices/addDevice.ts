import { DEVICE_TYPE_R600 } from '../../devices/kinds/codes'
import { go } from '../../ui/navigation'

/** The search begins with the mattress. */
export const addDevice = () => go('/autosearch', { deviceType: DEVICE_TYPE_R600 })
