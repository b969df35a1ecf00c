import type { SocketClient } from '../../src/platform/kit/sockets'
import type { DeviceAddress, TcpApi } from '../../src/platform/kit/tcpApi'
import type { Commands, Family, ServerOperation } from '../devices/commands'
import type { Device } from '../devices/device'
import type { Connection, DeviceServer } from '../devices/deviceServer'
import { asPromised } from '../devices/promises'
import { Refused } from '../faults'
import type { ServerObject } from '../models'
import { callbacksOf } from './callbacks'
import { faultName } from './offers'
import { BLE_RET, type KitPage } from './page'
import { callOver, endOf } from './sockets'
import { each } from './strict'

type Sent = DeviceAddress | { upgradeDeviceId: string; upgradeDeviceType: number } | object
type Handled = { handler(code: number, answer: unknown): void }

const serverCommands: Commands<DeviceServer, Pick<TcpApi, ServerOperation>, Connection> = {
  getDeviceOnlineStatus: (server, sent, by) => ({
    deviceId: sent.deviceId,
    onlineStatus: Number(server.isOnline(by, sent)),
  }),
  attendDeviceNetwork(server, sent, by) {
    const device = server.device(by, sent)
    by.follows.add(device.deviceId)
    if (device.online) server.tellFollower(device, by)
  },
}

/**
 * The device that a command is for. The update command has other field names for it. Without any, it is the device that
 * the page has set on the kit object.
 */
function addressed(sent: Sent, own: DeviceAddress): DeviceAddress {
  if ('upgradeDeviceId' in sent) return { deviceId: sent.upgradeDeviceId, deviceType: sent.upgradeDeviceType }
  return 'deviceId' in sent ? sent : own
}

/** The class with which a page reaches one family over the device server. Each instance uses one socket. */
export function tcpApi<Played extends Device, Api extends TcpApi>(
  page: KitPage,
  className: ServerObject,
  { commands, registrations }: Family<Played, Api, ServerOperation>,
) {
  const name = faultName(className)
  return (socketClient: SocketClient, deviceType = 0): Api => {
    const { devices, dialect, errors } = page.world
    const { server } = devices
    const { members, hear } = callbacksOf(page, name, registrations)
    endOf(socketClient).hears.push(hear)

    const inDialect = (operation: string, answer: unknown) => (dialect.terse ? asPromised(operation, answer) : answer)
    const served = (operation: ServerOperation) => (record: DeviceAddress & Handled) =>
      callOver(page, socketClient, `${name}.${operation}`, record, (sent, by) =>
        inDialect(operation, serverCommands[operation](server, sent, by)),
      )
    const relayed = (operation: keyof typeof commands & string) => (record: Sent & Handled) => {
      const address = addressed(record, { deviceId: api.deviceId, deviceType })
      const device = devices.all.find(({ deviceId }) => deviceId === address.deviceId)
      const carryOut = (sent: Sent, by: Connection) => {
        const device = server.device(by, address) as Device
        if (device.model.server !== className) {
          errors.push(`${className} does not speak to ${device.name}`)
          throw new Refused(BLE_RET.status.fail)
        }
        return server.relay(by, device, () => {
          device.receive(operation, sent, by.login?.userId)
          const work = commands[operation] as (device: Device, sent: Sent, by: Connection) => unknown
          return inDialect(operation, work(device, sent, by))
        })
      }
      callOver(page, socketClient, `${name}.${operation}`, record, carryOut, device)
    }

    const api = {
      socketClient,
      deviceId: '',
      ...each(serverCommands, served),
      ...each(commands, relayed),
      ...members,
    }
    return api as unknown as Api
  }
}
