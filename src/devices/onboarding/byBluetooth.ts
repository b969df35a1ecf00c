import type { BluetoothApi } from '../../platform/kit/bluetoothApi'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { deviceServer } from '../../platform/server/hosts'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'
import { isOnline } from './online'
import { disconnect, setupLinkTo } from './setupLink'
import { giveUp, type HomeNetwork, type WifiSetup } from './wifiSetup'

const JOINED = 2
const CHECKS = 10
/** Milliseconds until the device server knows a device that has reported that it has joined. */
const ONLINE_SOON = 10 * MS_PER_SECOND

/** How a device joins the Wi-Fi, and how the app learns of it. */
export interface Joining {
  /** Milliseconds before the app checks the outcome. Until then the device may still be in an earlier network. */
  joinTime?: number
  /** The device itself tells whether it has joined. */
  reportsStatus?: true
  /** Otherwise it must be online within so many milliseconds. */
  onlineWithin?: number
  /** It only joins after the phone has disconnected. */
  disconnectFirst?: true
  /** Milliseconds for the whole set-up. */
  timeout?: number
}

/** For devices that get the Wi-Fi settings over Bluetooth. */
export function byBluetooth(device: BoundDevice, api: () => BluetoothApi, joining: Joining = {}): WifiSetup {
  const { joinTime = 15 * MS_PER_SECOND, reportsStatus, onlineWithin = 30 * MS_PER_SECOND } = joining
  const { disconnectFirst, timeout = 101 * MS_PER_SECOND } = joining
  const { deviceType } = device
  const link = () => setupLinkTo(device, api).link

  async function configure(attempt: Attempt, home: HomeNetwork) {
    attempt.onEnd(disconnect)
    if (!(await attempt.until(link().connect()))) return giveUp(attempt, 'away')
    const { ip, port } = deviceServer()
    const server = await attempt.until(link().ask('serverConfig', { deviceType, ip, port, _retryTimes: 2 }))
    if (!server.ok) return giveUp(attempt, 'away')
    const settings = { deviceType, ...home, isInTime: attempt.isInTime, _retryTimes: 2 }
    const reported = await attempt.until(link().ask('wifiConfig', settings))
    return reported.ok ? { ...device, wifiName: home.ssid } : giveUp(attempt, 'away')
  }

  /** Whether the device reports that it has joined. If the connection is lost, only the device server can tell. */
  async function hasJoined(attempt: Attempt): Promise<boolean> {
    for (let check = 1; link().state === 'connected'; check++) {
      const answer = await attempt.until(link().ask('getWifiStatus', { deviceType }))
      if (answer.ok && answer.data.status === JOINED) return true
      if (check === CHECKS) return giveUp(attempt, 'notJoined')
      await attempt.wait(2 * MS_PER_SECOND)
    }
    return false
  }

  async function waitUntilJoined(attempt: Attempt, configured: BoundDevice) {
    if (disconnectFirst) disconnect()
    await attempt.wait(joinTime)
    const isJoined = reportsStatus && (await hasJoined(attempt))
    const isThere = await isOnline(attempt, configured, isJoined ? ONLINE_SOON : onlineWithin)
    if (!isJoined && !isThere) return giveUp(attempt, 'offline')
    disconnect()
  }

  return { timeout, configure, waitUntilJoined }
}
