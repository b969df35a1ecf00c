/*
 * Builds the extra rows of a device's page from the config of its kind, its controls and the
 * store. Every candidate stands behind its own condition, and those that fail are dropped at the
 * end, so the order in the array is the order of the result.
 */
import { getBedCount } from '../../devices/bound/bedCount'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import { getDeviceConfig, isAidDevice, isOverDeviceServer, needsOwnNetwork } from '../../devices/kinds/registry'
import { hasRival } from '../../devices/kinds/selection'
import type { TextKey } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import type { Query } from '../../ui/navigation'

/** `title`: a key of the catalogue. `screen`: the address that a tap opens. */
interface Row {
  title: TextKey
  value?: string
  screen?: string
  query?: Query
}

/** The rows for settings that only some devices have. */
export function rowsOf(device: BoundDevice): Row[] {
  const { twoSided, pin, aroma, handReset, offersMainRole } = getDeviceConfig(device.deviceType)
  // Controls with a reset lead to the screen that resets from the app, otherwise the row opens the
  // guide for doing it by hand.
  const resetScreen = controlsOf(device)?.reset ? '/aromarestorefactory' : '/restorefactorysetting'
  const rows: (Row | false | undefined | '')[] = [
    pin && { title: 'bt_pin', value: pin },
    aroma && { title: 'sa_work_time', screen: '/aromauseabletime' },
    handReset && !handReset.unlisted && { title: 'restore_factory_set', screen: resetScreen },
    twoSided && getBedCount(device.deviceId) === 2 && { title: 'share_device', screen: '/sharemanager' },
    offersMainRole &&
      hasRival(device, useRoot().deviceList) && { title: 'set_to_main_device', screen: '/setmonitordevice' },
    isOverDeviceServer(device.deviceType) && {
      title: 'switch_wifi',
      value: device.wifiName,
      screen: isAidDevice(device.deviceType) && needsOwnNetwork(device.deviceType) ? '/addvey2' : '/confignetwork',
      query: { device, fromWhere: 'configWifi' },
    },
  ]
  // A failed condition leaves its own falsy value behind, such as an empty pin. The cast tells the
  // compiler that these are gone.
  return rows.filter((row) => Boolean(row)) as Row[]
}
