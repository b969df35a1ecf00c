import { DEVICE_TYPE_R645W } from '../../kinds/codes'
import { defineWifiMonitor } from '../wifiMonitor'

/** Also watches over the sleeper in the motion bed. */
export const useR6452 = defineWifiMonitor('r6452', DEVICE_TYPE_R645W)
