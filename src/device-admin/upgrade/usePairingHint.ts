import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { isIOS } from '../../platform/launch'
import { ask } from '../../ui/alerts/ask'
import BluetoothAnew from './BluetoothAnew.vue'

/** After an update from an old firmware, iPhones repeatedly ask to pair the device. Explains how to stop that. */
export function usePairingHint({ deviceType, deviceVersion = '' }: BoundDevice) {
  const { pairsAnewUntil = '' } = getDeviceConfig(deviceType)
  const isAffected = isIOS && parseFloat(deviceVersion) <= parseFloat(pairsAnewUntil)
  return async () => isAffected && ask({ picture: BluetoothAnew, content: 'pop_up_ble_on_off' })
}
