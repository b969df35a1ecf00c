import type { DeviceKindCode } from '../../devices/kinds/codes'
import type { DeviceLink } from '../../devices/links/deviceLink'
import { explainConnection } from '../../ui/alerts/deviceQuestions'
import { askForBluetooth } from '../../ui/alerts/phoneQuestions'
import { useLatest } from '../../ui/lifetime'

/**
 * Connects to a Bluetooth device, asks for Bluetooth if needed, and explains a failure to the user. `isQuiet`: without
 * that explanation.
 */
export function useNearby(kind: DeviceKindCode, link: DeviceLink, isQuiet = false) {
  const latest = useLatest()

  async function explain() {
    if (!isQuiet && (await explainConnection(kind))) connect()
  }

  const connect = () =>
    latest(link.connect()).then((connected) => {
      if (link.state === 'bluetoothOff') askForBluetooth()
      else if (!connected && link.state === 'offline') explain()
    })

  return { connect, explain }
}
