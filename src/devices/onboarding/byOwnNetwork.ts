import { ask } from '../../platform/kit/ask'
import { kit } from '../../platform/kit/kit'
import { type OwnNetworkApi, ownNetwork } from '../../platform/kit/ownNetwork'
import { hasNetwork, isOnWifi, joinedNetwork } from '../../platform/kit/phoneWifi'
import type { SocketClient } from '../../platform/kit/sockets'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { deviceServer } from '../../platform/server/hosts'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'
import type { DeviceKindCode } from '../kinds/codes'
import { isDeviceNetwork } from '../kinds/registry'
import { openSocket } from '../links/deviceServer'
import { untilOnline } from './online'
import { giveUp, type HomeNetwork, type WifiFailure, type WifiSetup } from './wifiSetup'

const SOCKET_TIMEOUT = 10 * MS_PER_SECOND
/** Milliseconds before a device answers on a new connection. */
const LISTENS_AFTER = 3 * MS_PER_SECOND
/** Seconds in which the phone must return from the device's network. */
const RETURN_TIMEOUT = 50
/** Milliseconds after that in which the device must be online. Otherwise it has not joined the network. */
const JOIN_TIMEOUT = 100 * MS_PER_SECOND
/** The addresses that a device may have in its own network. */
const ADDRESSES = ['192.168.4.1', '192.168.0.1']

/** Begins with the network's gateway, which is the device itself. */
function addresses() {
  const gateway = joinedNetwork()?.gatewayIp ?? ''
  return [...ADDRESSES].sort((one, other) => Number(other === gateway) - Number(one === gateway))
}

async function connect(attempt: Attempt, port: number): Promise<SocketClient> {
  for (const address of addresses()) {
    const socket = new (kit().SocketClient)(address, port)
    attempt.onEnd(() => socket.close())
    if (await attempt.until(openSocket(socket, SOCKET_TIMEOUT, true))) return socket
  }
  return giveUp(attempt, 'away')
}

/** On mobile data, too. A Wi-Fi network without a name may still be the device's. */
function reachesInternet() {
  const joined = joinedNetwork()
  return joined ? !isDeviceNetwork(joined.ssid) : hasNetwork() && !isOnWifi()
}

/** Waits until the phone has left the device's network. Before that it can't reach the device server. */
async function waitForPhone(attempt: Attempt) {
  for (let second = 0; second < RETURN_TIMEOUT; second++) {
    await attempt.wait(MS_PER_SECOND)
    if (reachesInternet()) return
  }
  await giveUp(attempt, 'phoneAway')
}

async function readDevice(attempt: Attempt, api: OwnNetworkApi, kind: DeviceKindCode): Promise<BoundDevice> {
  const question = { deviceId: '', deviceType: kind, _retryTimes: 3, _retryInterval: 3 * MS_PER_SECOND } as const
  const info = await attempt.until(ask(api, 'getDeviceInfo', question, ownNetwork))
  if (!info.ok) return giveUp(attempt, 'away')
  const mac = await attempt.until(ask(api, 'getDeviceMAC', {}, ownNetwork))
  if (!mac.ok) return giveUp(attempt, 'away')
  const { deviceId, deviceName, deviceType, currVersion } = info.data
  const deviceVersion = (currVersion / 100).toFixed(2)
  return { deviceId, deviceName, deviceType, deviceVersion, macAddr: mac.data.macAddr }
}

async function sendSettings(attempt: Attempt, api: OwnNetworkApi, home: HomeNetwork) {
  const { ip: address, port } = deviceServer()
  const server = await attempt.until(ask(api, 'setServerAddress', { address, port }))
  if (!server.ok) return giveUp(attempt, 'away')
  const settings = { ...home, ipAllocType: 0, isInTime: attempt.isInTime } as const
  const network = await attempt.until(ask(api, 'wifiConfig', settings))
  return network.ok || giveUp(attempt, 'away')
}

/** For devices that get the Wi-Fi settings in a network of their own, which the phone has joined. */
export const byOwnNetwork = (
  kind: DeviceKindCode,
  port: number,
  apiOn: (socket: SocketClient) => OwnNetworkApi,
  /** Milliseconds before the device answers a phone that has just joined its network. */
  delay = MS_PER_SECOND,
): WifiSetup => ({
  timeout: 150 * MS_PER_SECOND,
  async configure(attempt, home, isMeant = () => true) {
    await attempt.wait(delay)
    const socket = await connect(attempt, port)
    await attempt.wait(LISTENS_AFTER)
    const api = apiOn(socket)
    const device = await readDevice(attempt, api, kind)
    if (!isMeant(device)) return giveUp(attempt, 'away')
    await sendSettings(attempt, api, home)
    socket.close()
    return { ...device, wifiName: home.ssid }
  },
  async waitUntilJoined(attempt, device) {
    await waitForPhone(attempt)
    attempt.limit(JOIN_TIMEOUT, 'notJoined' satisfies WifiFailure)
    await untilOnline(attempt, device)
  },
})
