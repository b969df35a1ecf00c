/*
 * Defines the store of one wifi monitor with the shared `defineWifiMonitor`.
 */
import { DEVICE_TYPE_K650TVS2 } from '../../kinds/codes'
import { defineWifiMonitor } from '../wifiMonitor'

export const useK650tvs2 = defineWifiMonitor('k650tvs2', DEVICE_TYPE_K650TVS2)
