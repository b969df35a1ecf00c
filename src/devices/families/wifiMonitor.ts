import { defineStore } from 'pinia'
import type { MonitorTcpApi } from '../../platform/kit/monitorTcpApi'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceKindCode } from '../kinds/codes'
import { clientManager } from '../links/clientManager'
import { checkOnline, followOnline } from '../links/online'
import { tellAsleep } from '../music/asleep'
import { useRoot } from '../store/root'

const disconnected = () => ({
  /** The monitor that the rest speaks of. */
  deviceId: '',
  /** The link to the device server is up. */
  tcpConnected: false,
  /** The device server has the monitor online. */
  deviceOnline: false,
  connecting: false,
})
type MonitorState = ReturnType<typeof disconnected>

/** The sleep aid of the monitor's user has ended, because they sleep. */
const ENDED = 0

async function noteLink(state: MonitorState, client: MonitorTcpApi, device: BoundDevice, up: boolean) {
  if (!up) {
    // A link that drops comes back by itself. Only when that fails is it gone.
    state.connecting = state.tcpConnected
    state.tcpConnected = state.deviceOnline = false
    return
  }
  state.tcpConnected = true
  const online = await checkOnline(client, device)
  client.deviceId = device.deviceId
  if (online !== undefined) state.deviceOnline = online
  state.connecting = false
}

/** Keeps the state true from now on. Answers the undo. */
function follow(state: MonitorState, client: MonitorTcpApi, device: BoundDevice) {
  const stopLink = clientManager.follow(device, (up) => noteLink(state, client, device, up))
  const stopOnline = followOnline(client, device, (online) => {
    state.deviceOnline = online
  })
  const flag = client.registerDeviceStatusFlagCallback(({ sleepAidFlag }) => {
    if (sleepAidFlag === ENDED) tellAsleep()
  })
  return () => {
    stopLink()
    stopOnline()
    client.unRegisterDeviceStatusFlagCallback(flag)
  }
}

/** The store part of monitors that are reached over the device server. It serves one device at a time. */
export function defineWifiMonitor(key: string, usualKind: DeviceKindCode) {
  const nothing = () => {}
  let newest = 0
  let stopFollowing = nothing

  return defineStore(key, {
    state: disconnected,

    getters: {
      connected: (state) => useRoot().networkState && state.tcpConnected && state.deviceOnline,
    },

    actions: {
      /** Connects the bound monitor and follows it from then on. Answers whether it is connected now. */
      async init({ deviceType = usualKind, force = false } = {}): Promise<boolean> {
        const device = useRoot().getDevice(deviceType)
        if (!device) return false
        const own = ++newest
        if (device.deviceId !== this.deviceId) {
          stopFollowing()
          stopFollowing = nothing
          this.$patch({ ...disconnected(), deviceId: device.deviceId })
        }
        this.connecting = force || !this.connected
        const client = await clientManager.getClient<MonitorTcpApi>(device)
        if (client) {
          const { ok } = await clientManager.connectAndLogin(device, { force })
          // Meanwhile somebody asked anew, perhaps for another monitor.
          if (own !== newest) return this.connected
          stopFollowing()
          stopFollowing = follow(this, client, device)
          await noteLink(this, client, device, ok)
        }
        this.connecting = false
        return this.connected
      },
    },
  })
}
