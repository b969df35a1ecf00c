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

const nothing = () => {}

/** Hears what the monitor tells by itself. Answers the undo. */
function hearPushes(state: MonitorState, client: MonitorTcpApi, device: BoundDevice) {
  const stopOnline = followOnline(client, device, (online) => {
    state.deviceOnline = online
  })
  const flag = client.registerDeviceStatusFlagCallback(({ sleepAidFlag }) => {
    if (sleepAidFlag === ENDED) tellAsleep()
  })
  return () => {
    stopOnline()
    client.unRegisterDeviceStatusFlagCallback(flag)
  }
}

/** Keeps the state true from now on, also when the link comes up only later. */
function follow(state: MonitorState, device: BoundDevice) {
  let ended = false
  let stopHearing = nothing
  let noted: Promise<void> | undefined
  const stopLink = clientManager.follow(device, (up) => {
    if (up) noted = noteLink()
    else noteLoss()
  })

  function noteLoss() {
    // A link that drops comes back by itself. Only when that fails is it gone.
    state.connecting = state.tcpConnected
    state.tcpConnected = state.deviceOnline = false
  }

  async function noteLink() {
    const client = await clientManager.getClient<MonitorTcpApi>(device)
    if (!client || ended) return
    state.tcpConnected = true
    client.deviceId = device.deviceId
    stopHearing()
    stopHearing = hearPushes(state, client, device)
    const online = await checkOnline(client, device)
    if (ended) return
    if (online !== undefined) state.deviceOnline = online
    state.connecting = false
  }

  return {
    /** Once the link is up. One that was up before has told nothing. */
    known: () => noted ?? noteLink(),
    stop() {
      ended = true
      stopLink()
      stopHearing()
    },
  }
}

/** The store part of monitors that are reached over the device server. It serves one device at a time. */
export function defineWifiMonitor(key: string, usualKind: DeviceKindCode) {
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
        stopFollowing()
        if (device.deviceId !== this.deviceId) this.$patch({ ...disconnected(), deviceId: device.deviceId })
        this.connecting = force || !this.connected
        const monitor = follow(this, device)
        stopFollowing = monitor.stop
        const { ok } = await clientManager.connectAndLogin(device, { force })
        if (ok) await monitor.known()
        return this.connected
      },
    },
  })
}
