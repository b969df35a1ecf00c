import type { BoundDevice } from '../kinds/boundDevice'
import type { MonitorRoad } from './monitorRoad'
import { wifiMonitorRoad } from './wifiMonitorRoad'

/** The way to a monitor; nothing for kinds whose way isn't built. */
export const roadTo = (monitor: BoundDevice): MonitorRoad | undefined => wifiMonitorRoad(monitor)
