import type { BluetoothApi } from '../../platform/kit/bluetoothApi'
import { deviceServer } from '../../platform/server/hosts'
import type { Attempt } from '../attempt'
import type { BoundDevice } from '../kinds/boundDevice'
import { isOnline } from './online'
import { disconnect, setupLinkTo } from './setupLink'
import type { HomeNetwork, WifiFailure, WifiSetup } from './wifiSetup'

const SECOND = 1000
const JOINED = 2
const LOOKS = 10
/** Milliseconds in which the device server hears of a device that has just joined. */
const HEARD = 10 * SECOND

/** How a device gets into the Wi-Fi, and how that becomes known. */
export interface Joining {
  /** Milliseconds in which it tries the network; before that it may still be in an earlier one. */
  tries?: number
  /** It can say itself whether it has got in. */
  tells?: true
  /** Otherwise the device server hears of it, within so many milliseconds. */
  comesIn?: number
  /** It tries the network only when no phone holds it. */
  alone?: true
  /** Milliseconds for all of it. */
  patience?: number
}

const giveUp = (attempt: Attempt, mishap: WifiFailure) => attempt.giveUp(mishap)

/** For devices that hear over Bluetooth which network is their home. */
export function byBluetooth(device: BoundDevice, api: () => BluetoothApi, joining: Joining = {}): WifiSetup {
  const { tries = 15 * SECOND, tells, comesIn = 30 * SECOND, alone, patience = 101 * SECOND } = joining
  const { deviceType } = device
  const link = () => setupLinkTo(device, api).link

  async function tell(attempt: Attempt, home: HomeNetwork) {
    attempt.onEnd(disconnect)
    if (!(await attempt.until(link().connect()))) return giveUp(attempt, 'away')
    const { ip, port } = deviceServer()
    const server = await attempt.until(link().ask('serverConfig', { deviceType, ip, port, _retryTimes: 2 }))
    if (!server.ok) return giveUp(attempt, 'away')
    const told = await attempt.until(link().ask('wifiConfig', { deviceType, ...home, _retryTimes: 2 }))
    return told.ok ? { ...device, wifiName: home.ssid } : giveUp(attempt, 'away')
  }

  /** One that has gone off the air may have got in as well: the device server will hear of it. */
  async function saysSo(attempt: Attempt): Promise<boolean> {
    for (let look = 1; link().state === 'connected'; look++) {
      const answer = await attempt.until(link().ask('getWifiStatus', { deviceType }))
      if (answer.ok && answer.data.status === JOINED) return true
      if (look === LOOKS) return giveUp(attempt, 'notJoined')
      await attempt.wait(2 * SECOND)
    }
    return false
  }

  async function arrive(attempt: Attempt, told: BoundDevice) {
    if (alone) disconnect()
    await attempt.wait(tries)
    const isIn = tells && (await saysSo(attempt))
    const isThere = await isOnline(attempt, told, isIn ? HEARD : comesIn)
    if (!isIn && !isThere) return giveUp(attempt, 'offline')
    disconnect()
  }

  return { patience, tell, arrive }
}
