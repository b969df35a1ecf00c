import { getDeviceConfig } from '../../devices/kinds/registry'
import { isIOS } from '../../platform/launch'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { versionNumber } from '../../platform/versionNumber'
import { ask } from '../../ui/alerts/ask'
import BluetoothOffAndOn from './BluetoothOffAndOn.vue'

/** After an update from an old firmware, iPhones repeatedly ask to pair the device. Explains how to stop that. */
export function usePairingHint({ deviceType, deviceVersion }: BoundDevice) {
  const { pairsAgainUntil } = getDeviceConfig(deviceType)
  const isAffected = isIOS && versionNumber(deviceVersion) <= versionNumber(pairsAgainUntil)
  return async () => isAffected && ask({ picture: BluetoothOffAndOn, content: 'pop_up_ble_on_off' })
}
