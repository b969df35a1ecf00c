import type { MonitorTcpApi } from '../../src/platform/kit/monitorTcpApi'
import type { SocketClient } from '../../src/platform/kit/sockets'
import type { DeviceAddress, TcpApi } from '../../src/platform/kit/tcpApi'
import type { Commands, Pushes, ServerOperation } from '../devices/commands'
import type { Connection, DeviceServer } from '../devices/deviceServer'
import type { Monitor } from '../devices/monitor'
import { monitorCommands } from '../devices/monitorCommands'
import type { KitPage } from './page'
import { callOver, type PhoneSocket } from './sockets'
import { strict } from './strict'

const serverCommands: Commands<DeviceServer, Pick<TcpApi, ServerOperation>, Connection> = {
  getDeviceOnlineStatus(server, sent, by) {
    const { deviceId, online } = server.device(by, sent)
    return { deviceId, onlineStatus: Number(online) }
  },
  attendDeviceNetwork(server, sent, by) {
    const device = server.device(by, sent)
    by.follows.add(device.deviceId)
    if (device.online) server.tellOnline(device, by)
  },
}

/** The update has names of its own for the device that is meant. */
const upgraded = (sent: object): DeviceAddress => {
  const { upgradeDeviceId, upgradeDeviceType } = sent as { upgradeDeviceId: string; upgradeDeviceType: number }
  return { deviceId: upgradeDeviceId, deviceType: upgradeDeviceType }
}

/** The object through which a page speaks to one family over the device server. */
export function monitorApi(page: KitPage, name: string, socketClient: SocketClient): MonitorTcpApi {
  const { server } = page.world.devices
  const { pushes } = socketClient as PhoneSocket

  type Record = DeviceAddress & { handler(code: number, answer: unknown): void }
  const served = <Name extends keyof typeof serverCommands>(operation: Name) =>
    ((record: Record) =>
      callOver(page, socketClient, `${name}.${operation}`, record, (sent, by) =>
        serverCommands[operation](server, sent, by),
      )) as TcpApi[Name]
  const relayed = <Name extends keyof typeof monitorCommands>(
    operation: Name,
    address = (sent: object) => sent as DeviceAddress,
  ) =>
    ((record: Record) =>
      callOver(page, socketClient, `${name}.${operation}`, record, (sent, by) => {
        const device = server.device(by, address(sent)) as Monitor
        const work = monitorCommands[operation] as (device: Monitor, sent: DeviceAddress, by: Connection) => unknown
        return server.relay(device, () => {
          device.receive(operation, sent, by.login?.userId)
          return work(device, sent, by)
        })
      })) as MonitorTcpApi[Name]
  const heard =
    <Name extends keyof Pushes>(registration: Name) =>
    (hear: (push: Pushes[Name]) => void) =>
      pushes.add((told, push) => {
        if (told === registration) page.tell(`${name}.${registration}`, push as Pushes[Name], hear)
      })

  const api: MonitorTcpApi = {
    socketClient,
    deviceId: '',
    TCP_Consts: { RET: { Succeed: 0 } },
    getDeviceOnlineStatus: served('getDeviceOnlineStatus'),
    attendDeviceNetwork: served('attendDeviceNetwork'),
    startRealData: relayed('startRealData'),
    stopRealData: relayed('stopRealData'),
    getDeviceCollectStatus: relayed('getDeviceCollectStatus'),
    stopCollect: relayed('stopCollect'),
    updateFireware: relayed('updateFireware', upgraded),
    registerUpdateCallback: heard('registerUpdateCallback'),
    unregisterUpdateCallback: pushes.remove,
    registerOnlineStatusCallback: heard('registerOnlineStatusCallback'),
    unregisterOnlineStatusCallback: pushes.remove,
    registerRealDataCallback: heard('registerRealDataCallback'),
    unregisterRealDataCallback: pushes.remove,
    registerHistoryUploadOverCallback: heard('registerHistoryUploadOverCallback'),
    unregisterHistoryUploadOverCallback: pushes.remove,
    registerDeviceStatusFlagCallback: heard('registerDeviceStatusFlagCallback'),
    unRegisterDeviceStatusFlagCallback: pushes.remove,
  }
  return strict(api, name, page.world.errors)
}
