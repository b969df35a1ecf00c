import { DEVICE_TYPE_R600 } from '../devices/kinds/codes'
import { go, hasScreen } from '../ui/navigation'

const SEARCH = '/autosearch'

export const canAddDevice = () => hasScreen(SEARCH)

/** The search begins with the mattress. */
export const addDevice = () => go(SEARCH, { deviceType: DEVICE_TYPE_R600 })
