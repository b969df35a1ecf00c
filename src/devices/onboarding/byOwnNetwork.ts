import { ask, kit } from '../../platform/kit/kit'
import { type OwnNetworkApi, ownNetwork } from '../../platform/kit/ownNetwork'
import { joinedNetwork } from '../../platform/kit/phoneWifi'
import type { SocketClient } from '../../platform/kit/sockets'
import { deviceServer } from '../../platform/server/hosts'
import type { Attempt } from '../attempt'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceKindCode } from '../kinds/codes'
import { isDeviceNetwork } from '../kinds/registry'
import { openSocket } from '../links/deviceServer'
import { untilOnline } from './online'
import type { HomeNetwork, WifiFailure, WifiSetup } from './wifiSetup'

const SECOND = 1000
const OPENS = 10 * SECOND
/** Milliseconds until a device listens on a new connection. */
const LISTENS = 3 * SECOND
/** Seconds in which the phone comes back from the device's network. */
const RETURNS = 50
/** The device tries the network meanwhile. One that isn't online by then has not got in. */
const JOINS = 100 * SECOND
/** Where a device may answer in its own network. */
const ADDRESSES = ['192.168.4.1', '192.168.0.1']

const giveUp = (attempt: Attempt, mishap: WifiFailure) => attempt.giveUp(mishap)

/** The device's gateway is the device itself. */
function addresses() {
  const gateway = joinedNetwork()?.gatewayIp ?? ''
  return [...ADDRESSES].sort((one, other) => Number(other === gateway) - Number(one === gateway))
}

async function reach(attempt: Attempt, port: number): Promise<SocketClient> {
  for (const address of addresses()) {
    const socket = new (kit().SocketClient)(address, port)
    attempt.onEnd(() => socket.close())
    if (await attempt.until(openSocket(socket, OPENS, true))) return socket
  }
  return giveUp(attempt, 'away')
}

/** Until then the device server can't be asked. */
async function phoneReturns(attempt: Attempt) {
  for (let second = 0; second < RETURNS; second++) {
    await attempt.wait(SECOND)
    const joined = joinedNetwork()
    if (joined && !isDeviceNetwork(joined.ssid)) return
  }
  await giveUp(attempt, 'phoneAway')
}

/** As it names itself. */
async function meet(attempt: Attempt, api: OwnNetworkApi, kind: DeviceKindCode): Promise<BoundDevice> {
  const question = { deviceId: '', deviceType: kind, _retryTimes: 3, _retryInterval: 3 * SECOND } as const
  const info = await attempt.until(ask(api, 'getDeviceInfo', question, ownNetwork))
  if (!info.ok) return giveUp(attempt, 'away')
  const mac = await attempt.until(ask(api, 'getDeviceMAC', {}, ownNetwork))
  if (!mac.ok) return giveUp(attempt, 'away')
  const { deviceId, deviceName, deviceType, currVersion } = info.data
  const deviceVersion = (currVersion / 100).toFixed(2)
  return { deviceId, deviceName, deviceType, deviceVersion, macAddr: mac.data.macAddr }
}

async function configure(attempt: Attempt, api: OwnNetworkApi, home: HomeNetwork) {
  const { ip: address, port } = deviceServer()
  const server = await attempt.until(ask(api, 'setServerAddress', { address, port }))
  if (!server.ok) return giveUp(attempt, 'away')
  const network = await attempt.until(ask(api, 'wifiConfig', { ...home, ipAllocType: 0 }))
  return network.ok || giveUp(attempt, 'away')
}

/** For devices that open a network of their own, which the phone has joined, to hear which one is their home. */
export const byOwnNetwork = (
  kind: DeviceKindCode,
  port: number,
  speak: (socket: SocketClient) => OwnNetworkApi,
  /** Milliseconds until it answers a phone that has just joined. */
  settles = SECOND,
): WifiSetup => ({
  patience: 150 * SECOND,
  async tell(attempt, home, isMeant = () => true) {
    await attempt.wait(settles)
    const socket = await reach(attempt, port)
    await attempt.wait(LISTENS)
    const api = speak(socket)
    const device = await meet(attempt, api, kind)
    if (!isMeant(device)) return giveUp(attempt, 'away')
    await configure(attempt, api, home)
    socket.close()
    return { ...device, wifiName: home.ssid }
  },
  async arrive(attempt, device) {
    await phoneReturns(attempt)
    attempt.limit(JOINS, 'notJoined' satisfies WifiFailure)
    await untilOnline(attempt, device)
  },
})
