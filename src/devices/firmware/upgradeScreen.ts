import { controlsOf } from '../families/controls'
import type { BoundDevice } from '../kinds/boundDevice'

/** The path of the screen that brings a device its new firmware; none where the app has no way to do that. */
export const upgradeScreenOf = (device: BoundDevice) => controlsOf(device)?.firmware && '/tcpupgrade'
