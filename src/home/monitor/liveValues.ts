import type { Reading } from '../../devices/store/reading'

/** What the home page shows of a sleeper and of the air around them. */
export interface LiveValues {
  leftBed: boolean
  /** The monitor is looking for the pulse; both rates are missing meanwhile. */
  waiting: boolean
  /** Per minute. */
  heartRate?: number
  breathRate?: number
  /** °C and percent. Where one is missing the other says nothing. */
  temperature?: number
  humidity?: number
}

const STARTING = 1
const LEFT_BED = 5
const NOT_FOUND = 255

export const noValues: LiveValues = { leftBed: false, waiting: true }

export function readLiveValues({ status, heartRate, breathRate, temperature = 0, humidity = 0 }: Reading): LiveValues {
  const state = status & 7
  const waiting = heartRate === NOT_FOUND || breathRate === NOT_FOUND
  const hasRates = !waiting && state !== STARTING && state !== LEFT_BED && (heartRate !== 0 || breathRate !== 0)
  const degrees = Math.trunc(temperature)
  return {
    leftBed: state === LEFT_BED,
    waiting,
    ...(hasRates && { heartRate, breathRate }),
    ...(degrees && humidity && { temperature: degrees, humidity }),
  }
}

const FAHRENHEIT = 2

/** A temperature as the user reads it: whole degrees in their unit. */
export const inUserDegrees = (celsius: number, temperatureType: string | number) =>
  Number(temperatureType) === FAHRENHEIT ? Math.trunc(1.8 * celsius + 32) : celsius
