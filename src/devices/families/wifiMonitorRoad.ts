/*
 * Gives screens one way to connect a monitor, see its state and hear its live data, for kinds that
 * are reached over the device server. State and connection come from the store part of the kind,
 * while live data and the recording's start are asked of the client directly. Following live data
 * means listening and requesting at once, and the returned undo ends both.
 */
import { ask } from '../../platform/kit/kit'
import type { MonitorTcpApi } from '../../platform/kit/monitorTcpApi'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import { sideOf } from '../links/address'
import { clientManager } from '../links/clientManager'
import { useRoot } from '../store/root'
import type { MonitorRoad, Reading } from './monitorRoad'
import { wifiMonitor } from './parts'

const COLLECTING = 1
/** Milliseconds before a monitor that didn't start its live data is asked again. */
const PAUSE = 5000

/** Monitors that are reached over the device server. */
export function wifiMonitorRoad(device: BoundDevice): MonitorRoad | undefined {
  const { deviceId, deviceType } = device
  const { tcpApi, twoSided } = getDeviceConfig(deviceType)
  const part = tcpApi && wifiMonitor(deviceType)
  if (!part) return undefined

  const getClient = () => clientManager.getClient<MonitorTcpApi>(device)
  // The part serves one device at a time, so its `connected` may speak of another monitor of the
  // same kind.
  const isConnected = () => part.deviceId === deviceId && part.connected

  /** Answers the undo. */
  function runLive(client: MonitorTcpApi, side: number) {
    let ended = false
    let retry: ReturnType<typeof setTimeout>
    async function start() {
      const { ok } = await ask(client, 'startRealData', sideOf(device, side))
      // `ended` is checked after the answer, because an undo during the request finds no timer to
      // clear yet.
      if (!ok && !ended) retry = setTimeout(start, PAUSE)
    }
    start()
    return () => {
      ended = true
      clearTimeout(retry)
      // Live data end with their connection.
      if (isConnected()) ask(client, 'stopRealData', sideOf(device, side))
    }
  }

  /** Answers the undo. */
  function listen(client: MonitorTcpApi, side: number, hear: (reading: Reading) => void) {
    const id = client.registerRealDataCallback(({ serialNumber, realDataList: [reading] }) => {
      // The other side may still be told of for a moment.
      if (!reading || (twoSided && serialNumber !== side)) return
      // Temperature and humidity are turned into numbers under new names; the other values pass
      // unchanged.
      const { eTemp, eWet, ...rest } = reading
      hear({ ...rest, temperature: Number(eTemp), humidity: Number(eWet) })
    })
    return () => client.unregisterRealDataCallback(id)
  }

  return {
    upgradeScreen: '/tcpupgrade',

    get state() {
      // Comes first because the part's `connected` is also false without a network, which would
      // otherwise show as `offline`.
      if (!useRoot().networkState) return 'cutOff'
      if (isConnected()) return 'connected'
      return part.connecting ? 'connecting' : 'offline'
    },

    connect: async () => isConnected() || part.init({ deviceType }),

    followLive(side, hear) {
      let ended = false
      const undo: (() => void)[] = []
      getClient().then((client) => {
        // If the undo came before the client, nothing is started. Otherwise the listener is
        // registered before live data are requested, so the first reading isn't missed.
        if (client && !ended) undo.push(listen(client, side, hear), runLive(client, side))
      })
      return () => {
        ended = true
        for (const stop of undo) stop()
      }
    },

    async recordingSince(side) {
      const client = await getClient()
      const answer = client && (await ask(client, 'getDeviceCollectStatus', sideOf(device, side)))
      // 0 stands for no current recording, and also for a missing client or a failed request.
      return answer?.ok && answer.data.collectStatus === COLLECTING ? Number(answer.data.timestamp) : 0
    },
  }
}
