import { minuteReading, type Sleeper } from './sleeper'

const MINUTE = 60_000
/** New enough to hear pauses of the breath. The device as a whole counts its versions in another way. */
const SENSOR_FIRMWARE = '02.03.00'

/** A night as monitors and phones send it to the server. Which lists are filled depends on the kind. */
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
    /** The kind of the monitor. */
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

/** What a monitor on Wi-Fi has recorded of a sleeper, minute by minute. */
export function recordNight(monitor: Recorder, sleeper: Sleeper, from: number, to: number): UploadedNight {
  const count = Math.floor((to - from) / MINUTE)
  const minutes = Array.from({ length: count }, (_, minute) => minuteReading(sleeper, from + minute * MINUTE))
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
      statusValue: minutes.map(({ status }) => (status === 6 ? 2 : 0)),
      eTemp: minutes.map(() => Math.round(temperature)),
      eHumidity: minutes.map(() => Math.round(humidity)),
    },
  }
}
