/*
 * Puts the kit's calls and pushes for pillows into the form of a monitor protocol. The plain
 * version asks for battery and recording state, and passes on live readings for as long as someone
 * follows them. The version for marking pillows spreads the plain one and adds listeners that last
 * as long as the connection. News of sleep can therefore reach `reportSleep` both from live
 * readings and from pushes.
 */
import {
  type Battery,
  type BatteryPushApi,
  battery,
  changeListener,
  type MarkingPillowApi,
  type MonitorReading,
  type PillowApi,
  readingListener,
} from '../../../platform/kit/bluetoothMonitors'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { timestamp } from '../../../platform/time/clock'
import type { Reading } from '../../../store/reading'
import type { NightStore } from '../../history/nightStore'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { reportSleep } from '../../music/asleep'
import { pillowPieces } from './firmware'
import type { MonitorProtocol } from './protocol'

const OUT_OF_BED = 5
const COLLECTING = 1
const LIVE_ON = { operationType: 0, value: 0, timeout: 2000 }
const LIVE_OFF = { operationType: 1, value: 0, timeout: 2000 }

/**
 * Temperatures arrive in hundredths: 2345 becomes 23. Humidity is only passed on together with a
 * temperature.
 */
const asReading = ({ status, heartRate, breathRate, temp, humidity }: MonitorReading): Reading => ({
  status,
  heartRate,
  breathRate,
  ...(temp !== undefined && { temperature: Math.round(temp / 100), humidity }),
})

/** Pillows, and the pad under the sheet. */
export function pillowProtocol(
  link: BluetoothConnection<PillowApi>,
  nightStore: NightStore,
  device: BoundDevice,
): MonitorProtocol {
  // Kept outside `followLive`, so that following again during the same sleep doesn't report it
  // twice.
  let wasAsleep = false

  /** Reports each time that the user falls asleep: they may have woken up at night and started music again. */
  function noteSleep({ sleepFlag, status }: MonitorReading) {
    // Only the lowest three bits of `status` count here: 13 & 7 is 5, which is out of bed even if
    // `sleepFlag` is 1.
    const isAsleep = sleepFlag === 1 && (status & 7) !== OUT_OF_BED
    if (isAsleep && !wasAsleep) reportSleep(device.deviceType)
    wasAsleep = isAsleep
  }

  return {
    link,
    nightStore,
    firmware: pillowPieces(link, device),
    followLive: (listener, fail) =>
      link.whileConnected((api) => {
        const listen = readingListener((reading) => {
          noteSleep(reading)
          listener(asReading(reading))
        })
        api.registRealtimeDataCallback(listen)
        // The listener is already registered at this point, so the first readings aren't missed.
        link.ask('postNotify', LIVE_ON).then(({ ok }) => ok || fail?.())
        return () => {
          api.unregistRealtimeDataCallback(listen)
          // The order to stop needs a connection that still stands; the listener is removed either
          // way.
          if (link.state === 'connected') link.askNow('postNotify', LIVE_OFF)
        }
      }),
    // Gives undefined if the pillow doesn't answer, and 0 if it isn't recording.
    async recordingSince() {
      const answer = await link.ask('getCollectStatus', { timeout: 2000, _retryTimes: 1 })
      if (!answer.ok) return undefined
      // An answer without a status counts as recording. This `timestamp` is the pillow's and hides
      // the imported clock function.
      const { status = COLLECTING, timestamp } = answer.data
      return status === COLLECTING ? timestamp : 0
    },
    async stopRecording(isInTime) {
      const stop = { timestamp: timestamp(), status: 0, timeout: 2000, _retryTimes: 2, _retryInterval: 400, isInTime }
      return (await link.ask('setCollectStatus', stop)).ok
    },
    async readBattery() {
      const answer = await link.ask('getBattery', { timeout: 2000, _retryTimes: 3, _retryInterval: 500 })
      return answer.ok ? answer.data : undefined
    },
  }
}

/** The `status` of pushes about the battery and about sleep. */
const CHARGE = 1
const ASLEEP = 6
const isCharge = (value: number) => value > 0 && value <= 100

type BatteryListener = (battery: Partial<Battery>) => void

/** Some also report whether they are charging. The kit takes one listener for that, which can't be removed. */
const listeners = new WeakMap<MarkingPillowApi, BatteryListener>()
/**
 * Registers with the kit once for each object. The registered function looks up the listener at
 * each push, so a later call only has to replace the entry.
 */
function followCharger(api: MarkingPillowApi, listener: BatteryListener) {
  if (!listeners.has(api) && 'registElectCallback' in api) {
    const teller = api as BatteryPushApi
    teller.registElectCallback((status, percent) => {
      const reported = battery({ status, battery: percent })
      if (reported) listeners.get(api)?.(reported)
      return true
    })
  }
  // Has to come after the check above: an entry made earlier would look like a registration, and
  // the kit would never be asked.
  listeners.set(api, listener)
}

/** Pillows that remember which nights the server has also push sleep and battery, whatever screen is open. */
export function markingPillowProtocol(
  link: BluetoothConnection<MarkingPillowApi>,
  nightStore: NightStore,
  device: BoundDevice,
): MonitorProtocol {
  // The connection's listeners read this variable at each push, so a screen can come and go
  // without registering anything again.
  let batteryListener: BatteryListener = () => {}

  link.whileConnected((api) => {
    const listener = changeListener((changes) => {
      for (const { status, value } of changes) {
        // Unlike `noteSleep`, this keeps no earlier state: each push with the value 1 is reported.
        if (status === ASLEEP && value === 1) reportSleep(device.deviceType)
        if (status === CHARGE && isCharge(value)) batteryListener({ battery: value })
      }
    })
    api.registCollectionStatusCallback(listener)
    followCharger(api, (reported) => batteryListener(reported))
    return () => api.unRegistCollectionStatusCallback()
  })
  return {
    ...pillowProtocol(link, nightStore, device),
    // Holds one listener at a time; a new one takes the place of the last.
    followBattery(listener) {
      batteryListener = listener
      return () => {
        batteryListener = () => {}
      }
    },
  }
}
