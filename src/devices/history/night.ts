import type { Night } from '../../platform/server/latestReports'
import type { DetailedNight } from '../../platform/server/reportRecords'
import { secondsEastOfUtc } from '../../platform/time/clock'
import { clockAt } from '../../platform/time/timeOfDay'
import { MINUTES_PER_DAY } from '../../platform/time/units'

/** Minutes. */
export const THREE_HOURS = 180
/** The server's error code for a night with too little data. */
export const TOO_LITTLE_DATA = 51

/**
 * `full`: a sleep report. `short`: too little for one, so the night only shows when the monitor was on. `none`: there
 * is a score, but the length of the night is unknown.
 */
export function extentOf({ summary, analysis }: Night): 'full' | 'short' | 'none' {
  const { recordCount, errorCode } = summary
  const { scale: score } = analysis
  if (score === 0) return 'short'
  if (recordCount <= 0) return 'none'
  return recordCount >= THREE_HOURS && errorCode !== TOO_LITTLE_DATA ? 'full' : 'short'
}

/**
 * Tells the time of day at the bed, from epoch seconds. A night has only one offset from UTC, that of its evening or of
 * its morning, but the clocks may change in between. The phone knows when they do so in its own time zone. The bed is in
 * the same zone if the phone had the night's offset that evening or that morning.
 */
export function clockOfNight({ summary, analysis }: Night): (seconds: number) => string {
  const { timezone, recordCount } = summary
  const phoneZone = (seconds: number) => secondsEastOfUtc(1000 * seconds)
  const [evening, morning] = [0, recordCount].map((minute) => phoneZone(analysis.startTime + 60 * minute))
  const hasChanged = evening !== morning && [evening, morning].includes(timezone)
  return (seconds) => clockAt(seconds, hasChanged ? phoneZone(seconds) : timezone)
}

/** The same from the minutes since the start of the analysis, in which the server counts. */
export function minuteClock(night: Night): (minute: number) => string {
  const clock = clockOfNight(night)
  return (minute) => clock(night.analysis.startTime + 60 * minute)
}

/** The time of day of each minute in a list. */
export function minutesOf(night: DetailedNight, list: unknown[]): string[] {
  const clock = minuteClock(night)
  return list.map((_, minute) => clock(night.analysis.inbedTime + minute))
}

/**
 * How long the user slept, and the minutes since the start of the analysis in which they fell asleep and woke up. What
 * the night doesn't tell is `undefined`.
 */
export const sleepOf = ({ analysis: { asleepTime, duration } }: Night) => ({
  length: duration || undefined,
  asleep: asleepTime,
  up: asleepTime !== undefined && duration ? asleepTime + duration : undefined,
})

/**
 * The time of day of each entry in a list with a time of its own. `first`: the time of the first entry, in minutes
 * since midnight. `every`: the minutes from one entry to the next.
 */
export function clocksOf(night: DetailedNight, list: unknown[], first: number, every: number): string[] {
  const { timezone } = night.summary
  /** In minutes, by the clock at the bed. */
  const nightStart = Math.floor((night.analysis.startTime + timezone) / 60)
  // `first` has no date: it is moved by whole days, as near to the start of the night as possible. It may be just
  // before.
  const listStart = first - MINUTES_PER_DAY * Math.round((first - nightStart) / MINUTES_PER_DAY)
  const clock = clockOfNight(night)
  return list.map((_, place) => clock(60 * (listStart + every * place) - timezone))
}

/** Replaces 0 and 255, with which a sensor means "no value", by `null`. */
export const measured = (values: number[]) => values.map((value) => (value > 0 && value < 255 ? value : null))
