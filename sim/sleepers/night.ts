import { MS_PER_MINUTE } from '../units'
import { minuteReading, type Sleeper, TURNED_OVER } from './sleeper'

/** From this version on, a sensor detects breathing pauses. It isn't the version of the device's firmware. */
const SENSOR_FIRMWARE = '02.03.00'

/** A night as monitors and phones upload it. The lists in `detail` depend on the kind of monitor. */
export interface UploadedNight {
  summary: {
    /** Seconds. */
    startTime: number
    originStartTime: number
    /** Seconds east of UTC. */
    timezone: number
    /** Seconds from one entry to the next. */
    timeStep: number
    recordCount: number
    stopMode: number
    deviceId: string
    /** The monitor's `deviceType`. */
    source: number
    arithmeticVer: string
    firmwareVers: string
  }
  detail: Record<string, number[]>
}

export interface Room {
  /** °C */
  temperature: number
  /** Percent. */
  humidity: number
}

interface Recorder {
  deviceId: string
  deviceType: number
  room: Room
}

/** A night as a Wi-Fi monitor records it, with one entry per minute. */
export function recordNight(monitor: Recorder, sleeper: Sleeper, from: number, to: number): UploadedNight {
  const count = Math.floor((to - from) / MS_PER_MINUTE)
  const minutes = Array.from({ length: count }, (_, minute) => minuteReading(sleeper, from + minute * MS_PER_MINUTE))
  const { temperature, humidity } = monitor.room
  const startTime = Math.floor(from / 1000)
  return {
    summary: {
      startTime,
      originStartTime: 0,
      timezone: 0 - new Date(from).getTimezoneOffset() * 60,
      timeStep: 60,
      recordCount: count,
      stopMode: 0,
      deviceId: monitor.deviceId,
      source: monitor.deviceType,
      arithmeticVer: '1.0',
      firmwareVers: SENSOR_FIRMWARE,
    },
    detail: {
      heartRate: minutes.map(({ heartRate }) => heartRate),
      breathRate: minutes.map(({ breathRate }) => breathRate),
      status: minutes.map(({ status }) => status),
      statusValue: minutes.map(({ status }) => (status === TURNED_OVER ? 2 : 0)),
      eTemp: minutes.map(() => Math.round(temperature)),
      eHumidity: minutes.map(() => Math.round(humidity)),
    },
  }
}
