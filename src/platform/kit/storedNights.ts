import { listOf, number, type Read, record } from '../read'
import type { CallOptions } from './operation'

const values = listOf(number)

/** A night as a monitor hands it over: one value a step in each list. Clip-on monitors name theirs in a way of their own. */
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

/** Hears a night, its place and their number. An answer of false ends the transfer. */
export type HearNight = (night: StoredNight, place: number, total: number) => boolean

/** Hears each night for as long as somebody waits for it. One that can't be read holds up no other. */
export const eachNight = (goesOn: () => boolean, hear: HearNight) => (place: number, total: number, given: unknown) => {
  if (!goesOn()) return false
  const night = storedNight(given)
  return !night || hear(night, place, total)
}

/** All nights that a transfer has brought, where they come together at its end. */
export const allNights = listOf(storedNight)

/**
 * Hands over the nights that begin between two times. Those who know which ones the server has do so one by one, the others
 * all at the end.
 */
export type Transfer<More = object> = (
  record: More &
    CallOptions & {
      /** Epoch seconds. */
      startTime: number
      endTime: number
      /** With the air of the bedroom. */
      evDataEnable: boolean
      summaryHandle: (count: number) => void
      everyReportHandle: ReturnType<typeof eachNight>
      completion: (code: number, nights?: unknown) => void
    },
) => void
