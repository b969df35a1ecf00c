import { listOf, number, type Read, record } from '../read'
import type { CallOptions } from './operation'

const values = listOf(number)

/**
 * A night from a monitor's memory. Lists have one value per time step. What they hold differs by monitor: the app only
 * passes them on to the server.
 */
const storedNight = record(
  {
    summary: record(
      {
        /** Epoch seconds. */
        startTime: number,
        /** Minutes on record. */
        recordCount: number,
        stopMode: 0,
        firmwareVers: '',
      },
      /** Seconds between two values; some monitors call it `Interval`. */
      { timeStep: number, Interval: number },
    ),
  },
  {
    detail: record(
      { data1: values, data2: values, data3: values, data4: values },
      { temperature: values, humidity: values },
    ),
    feature1: values,
    feature2: values,
    flag: values,
    temperature: values,
    humidity: values,
  },
)
export type StoredNight = Read<typeof storedNight>

/** Gets each night with its index and the number of all nights. The transfer ends when it returns false. */
export type NightHandler = (night: StoredNight, place: number, total: number) => boolean

/** Ends the transfer when `goesOn` returns false. Skips unreadable nights. */
export const eachNight =
  (goesOn: () => boolean, handle: NightHandler) => (place: number, total: number, given: unknown) => {
    if (!goesOn()) return false
    const night = storedNight(given)
    return !night || handle(night, place, total)
  }

/** For transfers that deliver all nights together at their end. */
export const allNights = listOf(storedNight)

/**
 * Transfers the nights that begin between two times. Monitors that remember which nights the server has deliver them
 * one by one, the others all at the end.
 */
export type Transfer<More = object> = (
  record: More &
    CallOptions & {
      /** Epoch seconds. */
      startTime: number
      endTime: number
      /** Includes temperature and humidity of the bedroom. */
      evDataEnable: boolean
      summaryHandle: (count: number) => void
      everyReportHandle: ReturnType<typeof eachNight>
      completion: (code: number, nights?: unknown) => void
    },
) => void
