import type { OwnNetworkApi } from '../../src/platform/kit/ownNetwork'
import type { SocketClient } from '../../src/platform/kit/sockets'
import { networkOf } from '../devices/bluetoothCommands'
import type { Commands } from '../devices/commands'
import type { Device } from '../devices/device'
import { Refused } from '../faults'
import type { ServerObject } from '../models'
import { faultName } from './offers'
import { BLE_RET, type KitPage } from './page'
import { callOver } from './sockets'
import { each } from './strict'

/** What a device answers in its own Wi-Fi network. When it is told the home network it closes its own. */
const commands: Commands<Device, OwnNetworkApi> = {
  getDeviceInfo: ({ state: { deviceId, deviceName, deviceType, version } }) => ({
    deviceId,
    deviceName,
    deviceType,
    currVersion: Math.round(100 * Number(version)),
  }),
  getDeviceMAC: ({ state }) => ({ macAddr: state.deviceMac }),
  setServerAddress: ({ wifi }, { address, port }) => wifi.useServer(address, port),
  wifiConfig: ({ wifi }, sent) => wifi.useNetwork(networkOf(sent)),
}

/**
 * Some classes also reach a device in its own Wi-Fi network. The lamps' class does that only when it is made without a
 * `kind`.
 */
export function withOwnNetwork<Api extends object>(
  page: KitPage,
  className: ServerObject,
  make: (socket: SocketClient, kind?: number) => Api,
) {
  const name = faultName(className)
  const takesKind = className !== 'QL461TcpApi'
  return (socket: SocketClient, kind?: number): Api & OwnNetworkApi => {
    const operation = (operation: keyof typeof commands) => (record: Parameters<typeof page.call>[1]) =>
      callOver(page, socket, `${name}.${operation}`, record, (sent: object, { host }) => {
        if (!host || takesKind !== (kind !== undefined)) throw new Refused(BLE_RET.status.fail)
        host.receive(operation, sent)
        const answer = (commands[operation] as (device: Device, sent: object) => unknown)(host, sent)
        if (operation === 'wifiConfig') page.world.clock.setTimeout(() => page.world.phone.loseHost(), 500)
        return answer
      })
    return Object.assign(make(socket, kind), each(commands, operation)) as Api & OwnNetworkApi
  }
}
