import { ask } from '../../../platform/kit/ask'
import { type Battery, type ClipOnApi, clipOnMessage } from '../../../platform/kit/bluetoothMonitors'
import type { BoundDevice, WorkingHours } from '../../../platform/server/deviceRecords'
import { timestamp } from '../../../platform/time/clock'
import type { Reading } from '../../../store/reading'
import { useRoot } from '../../../store/root'
import { recordingMinutes } from '../../bound/workingHours'
import { wholeFile } from '../../firmware/wholeFile'
import type { NightStore } from '../../history/nightStore'
import { getDeviceConfig } from '../../kinds/registry'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { reportSleep } from '../../music/asleep'
import { tellTime } from '../../protocols/lampNearby'
import { clipOnPieces } from './firmware'
import type { MonitorProtocol } from './protocol'

const SLEEP = 65
const BATTERY = 64
/** The monitor has no live rates of heart and breath. */
const NO_RATES = { status: 0, heartRate: 255, breathRate: 255 }

const tellUser = async (api: ClipOnApi) =>
  (await ask(api, 'setUserID', { userId: Number(useRoot().userAccount.userId), _retryTimes: 9 })).ok

/** A new monitor has to accept both before it is bound. */
export const introduceToClipOn = async (api: ClipOnApi) => (await tellUser(api)) && (await tellTime(api))

/** Also sets the monitor's clock, but doesn't need an answer to that. */
export async function logInToClipOn(api: ClipOnApi): Promise<boolean> {
  const isKnown = await tellUser(api)
  if (isKnown) await tellTime(api)
  return isKnown
}

/** The working hours in the form that the monitor expects: every day. */
export const asMonitorTime = (hours: WorkingHours) => ({
  hour: hours.startHour,
  minute: hours.startMinute,
  duration: recordingMinutes(hours),
  week: 127,
})

/**
 * Monitors that are clipped to the pillow. They have no live rates of heart and breath, but some measure the bedroom's
 * air.
 */
export function clipOnProtocol(
  link: BluetoothConnection<ClipOnApi>,
  nightStore: NightStore,
  device: BoundDevice,
): MonitorProtocol {
  const { deviceType } = device
  const { liveValues } = getDeviceConfig(deviceType)
  /** The kit object keeps one listener at a time, so it also has to listen for the battery. */
  let batteryListener = (_: Battery) => {}

  link.whileConnected((api) => {
    api.registerPostMessage((type, reported) => {
      const { sleepFlag, battery } = clipOnMessage(reported) ?? {}
      if (type === SLEEP && sleepFlag === 1) reportSleep(deviceType)
      if (type === BATTERY && battery !== undefined) batteryListener({ status: 0, battery })
    })
    return () => {}
  })
  /** The app asks for the air of the bedroom once, not again and again. So the reading stays valid: it `lasts`. */
  async function tellAir(listener: (reading: Reading) => unknown, fail?: () => void) {
    const answer = await link.ask('getTemperatureAndHumidity', {})
    if (!answer.ok) return fail?.()
    const { temperature, humidity } = answer.data
    // Right after connecting, the monitor may answer zeros: it hasn't measured yet.
    if (!temperature && !humidity) return fail?.()
    listener({ ...NO_RATES, temperature: Math.round(temperature), humidity: Math.round(humidity), lasts: true })
  }

  return {
    link,
    nightStore,
    firmware: clipOnPieces(link, device),
    wholeFile: wholeFile(link),
    followLive: (listener, fail) =>
      link.whileConnected(() => {
        let isOver = false
        if (liveValues) tellAir((reading) => isOver || listener(reading), fail)
        return () => {
          isOver = true
        }
      }),
    // The monitor doesn't tell when the recording began.
    recordingSince: async () => undefined,
    stopRecording: async (isInTime) =>
      (await link.ask('changeMonitorState', { timestamp: timestamp(), status: 0, timeout: 2000, isInTime })).ok,
    setHours: async (hours) => (await link.ask('setMonitorTime', { ...asMonitorTime(hours), _retryTimes: 2 })).ok,
    async readBattery() {
      const answer = await link.ask('getBattery', { _retryTimes: 3 })
      return answer.ok ? answer.data : undefined
    },
    followBattery(listener) {
      batteryListener = listener
      return () => {
        batteryListener = () => {}
      }
    },
  }
}
