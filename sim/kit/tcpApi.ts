import type { SocketClient } from '../../src/platform/kit/sockets'
import type { DeviceAddress, TcpApi } from '../../src/platform/kit/tcpApi'
import type { Commands, Pushes, Registrations, ServerOperation } from '../devices/commands'
import type { Connection, DeviceServer } from '../devices/deviceServer'
import type { WifiDevice } from '../devices/wifiDevice'
import type { KitPage } from './page'
import { callOver, type PhoneSocket } from './sockets'
import { each, strict } from './strict'

type Sent = DeviceAddress | { upgradeDeviceId: string; upgradeDeviceType: number }
type Handled = { handler(code: number, answer: unknown): void }

const serverCommands: Commands<DeviceServer, Pick<TcpApi, ServerOperation>, Connection> = {
  getDeviceOnlineStatus(server, sent, by) {
    const { deviceId, online } = server.device(by, sent)
    return { deviceId, onlineStatus: Number(online) }
  },
  attendDeviceNetwork(server, sent, by) {
    const device = server.device(by, sent)
    by.follows.add(device.deviceId)
    if (device.online) server.welcome(device, by)
  },
}

/** The update has names of its own for the device that is meant. */
const addressed = (sent: Sent): DeviceAddress =>
  'upgradeDeviceId' in sent ? { deviceId: sent.upgradeDeviceId, deviceType: sent.upgradeDeviceType } : sent

/** What one family adds to the operations of the device server. */
export interface Family<Device extends WifiDevice, Api extends TcpApi> {
  commands: Commands<Device, Omit<Api, ServerOperation>, Connection>
  registrations: Registrations<Api>
}

/** The object through which a page speaks to one family over the device server. */
export function tcpApi<Device extends WifiDevice, Api extends TcpApi>(
  page: KitPage,
  name: string,
  socketClient: SocketClient,
  { commands, registrations }: Family<Device, Api>,
): Api {
  const { server } = page.world.devices
  const { pushes } = socketClient as PhoneSocket

  const served = (operation: ServerOperation) => (record: DeviceAddress & Handled) =>
    callOver(page, socketClient, `${name}.${operation}`, record, (sent, by) =>
      serverCommands[operation](server, sent, by),
    )
  const relayed = (operation: keyof typeof commands) => (record: Sent & Handled) =>
    callOver(page, socketClient, `${name}.${String(operation)}`, record, (sent, by) => {
      const device = server.device(by, addressed(sent)) as Device
      return server.relay(by, device, () => {
        device.receive(String(operation), sent, by.login?.userId)
        return (commands[operation] as (device: Device, sent: Sent, by: Connection) => unknown)(device, sent, by)
      })
    })
  const heard = (registration: keyof Pushes) => (hear: (push: unknown) => void) =>
    pushes.add((told, push) => {
      if (told === registration) page.tell(`${name}.${registration}`, push, hear)
    })

  const api = {
    socketClient,
    deviceId: '',
    TCP_Consts: { RET: { Succeed: 0 } },
    ...each(serverCommands, served),
    ...each(commands, relayed),
    ...each(registrations, heard),
    ...Object.fromEntries(Object.values(registrations).map((removal) => [removal, pushes.remove])),
  }
  return strict(api as unknown as Api, name, page.world.errors)
}
