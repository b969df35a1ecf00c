import type { Code } from '../../people/units'
import type { Reading } from '../../store/reading'

/** The live values on the home page. */
export interface LiveValues {
  leftBed: boolean
  /** The monitor is still measuring the first rates. */
  waiting: boolean
  /** Per minute. */
  heartRate?: number
  breathRate?: number
  /** °C and percent. Shown only together. */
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

/** A temperature in the user's unit, in whole degrees. */
export const inUserDegrees = (celsius: number, unit: Code) =>
  unit === FAHRENHEIT ? Math.trunc(1.8 * celsius + 32) : celsius
