import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { isIOS } from '../../platform/launch'
import { ask } from '../../ui/alerts/ask'
import BluetoothAnew from './BluetoothAnew.vue'

/** After an update from an old firmware some iPhones ask again and again to be paired. Their user reads how that ends. */
export function useRepairing({ deviceType, deviceVersion = '' }: BoundDevice) {
  const { pairsAnewUntil = '' } = getDeviceConfig(deviceType)
  const isAffected = isIOS && parseFloat(deviceVersion) <= parseFloat(pairsAnewUntil)
  return async () => isAffected && ask({ picture: BluetoothAnew, content: 'pop_up_ble_on_off' })
}
