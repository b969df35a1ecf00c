/*
 * Makes the store part `r600`, with all its behaviour coming from `defineWifiMonitor`.
 */
import { DEVICE_TYPE_R600 } from '../../kinds/codes'
import { defineWifiMonitor } from '../wifiMonitor'

export const useR600 = defineWifiMonitor('r600', DEVICE_TYPE_R600)
