/*
 * Lays out the nights of one week or month as lists with one entry for each day, and adds averages
 * and comments on the same nights. Nights that aren't full become undefined first, and these gaps
 * stay in the lists, so a position means the same day in each of them. The averages use the nights
 * that remain once the gaps are removed.
 */
import type { Analysis } from './analysis'
import { clockText, dateText } from './calendar'
import { grade } from './grade'
import { INVALID } from './heart'
import { average } from './minutes'
import { periodComments, round } from './periodComments'
import type { Period } from './periods'

/**
 * The position of a word is the number sent as snoreIndexValue, so the order matters. The words
 * must match those that snoring() grades with, as indexOf gives -1 for an unknown one.
 */
const SNORING = ['none', 'minimal', 'mild_a', 'moderate_a', 'severe_a']

/** The value of each list for a night, and for a day without one. */
const series = {
  scoreValue: [({ scale }: Analysis) => scale, -1],
  sleepTimeValue: [({ duration }: Analysis) => duration, 0],
  fallasleepTimeValue: [({ asleepTime }: Analysis) => asleepTime, 0],
  sleepPercentageValue: [({ mdWakeSleepPerc }: Analysis) => 100 - mdWakeSleepPerc, 0],
  deepsleepPercentageValue: [({ mdDeepSleepPerc }: Analysis) => mdDeepSleepPerc, 0],
  awakeTimesValue: [({ wakings }: Analysis) => wakings, -1],
  outofbedTimesValue: [({ outOfBedCount }: Analysis) => outOfBedCount, -1],
  heartRateValue: [({ avgHeartRate }: Analysis) => avgHeartRate || -1, -1],
  breathRateValue: [({ avgBreathRate }: Analysis) => avgBreathRate || -1, -1],
  hrvRmssdValue: [({ hrvRmssd }: Analysis) => hrvRmssd, 0],
  hrvStressValue: [({ hrvStress }: Analysis) => hrvStress, -1],
  snoreIndexValue: [({ snLevel }: Analysis) => SNORING.indexOf(snLevel), 0],
  ahIndexValue: [({ ahIndex }: Analysis) => Math.round(ahIndex), 0],
} satisfies Record<string, [(night: Analysis) => number, number]>

/** `undefined` for a day without a full night. */
type Days = (Analysis | undefined)[]

/**
 * Object.fromEntries loses the names of the lists; this type gives them back to the report.
 */
type Series = Record<keyof typeof series, number[]>

/**
 * Any Monday would do. The names are formatted in UTC as well, so the server's time zone can't
 * shift them by a day.
 */
const A_MONDAY = Date.UTC(2024, 0, 1)

/** "Mon" to "Sun", in the language of the request. */
function weekdays(language: string) {
  const name = new Intl.DateTimeFormat(language || 'en', { weekday: 'short', timeZone: 'UTC' })
  // Some languages end a short weekday with a dot, which is removed.
  return Array.from({ length: 7 }, (_, day) => name.format(A_MONDAY + day * 86_400_000).replace('.', ''))
}

/**
 * The keys must be the words of `classes`, because the grade of the score selects the sentence.
 */
const evaluations = {
  en: {
    bad: 'Your sleep needs care.',
    average: 'Fair sleep with some restless nights.',
    good: 'Good sleep on most days.',
    superb: 'Wonderful sleep.',
  },
  zh: {
    bad: '您的睡眠需要关注。',
    average: '睡眠一般，偶有不安。',
    good: '大部分日子睡得不错。',
    superb: '睡眠极佳。',
  },
}

/**
 * Used for the average score and for single days, so both follow the same limits.
 */
const classes = { 0: 'bad', 60: 'average', 75: 'good', 90: 'superb' } as const

/** The average heart rate variability. -1: there are no values. 255: no value is valid. */
function variability(nights: Analysis[]): number {
  // Drops nights with 0 before looking for INVALID: 40, 255, 0 and 50 give 45, a lone 255 gives
  // 255, and a lone 0 gives -1.
  const values = nights.map(({ hrvRmssd }) => hrvRmssd).filter((value) => value > 0)
  const sound = values.filter((value) => value !== INVALID)
  return sound.length ? round(average(sound)) : values.length ? INVALID : -1
}

/** Average snoring in minutes. -1: the monitors don't detect it. */
function snoreTime(nights: Analysis[]): number {
  // Nights without a snoring list are left out, as counting them as 0 would lower the average.
  const heard = nights.filter(({ snore_level }) => snore_level.length)
  return heard.length ? round(average(heard.map(({ snore_duration }) => snore_duration))) : -1
}

/** The share of good and bad days in a month, in percent. */
function shares(nights: Days) {
  const words = nights.map((night) => (night ? grade(night.scale, classes) : 'none'))
  // The divisor includes the days without a night. Each share is rounded by itself, so the sum can
  // miss 100: three groups of 10 days in 30 give 33 each, 99 in all.
  const share = (wanted: string) => Math.round((100 * words.filter((word) => word === wanted).length) / words.length)
  return {
    wonderfulPerc: share('superb'),
    goodPerc: share('good'),
    normalPerc: share('average'),
    poorPerc: share('bad'),
    noRecordPerc: share('none'),
  }
}

function bestDay(nights: Days): number {
  const scores = nights.map((night) => night?.scale ?? 0)
  // The first of several equal days wins. A full night has a score above 0, so a gap is chosen
  // only when there are no full nights, and then the index is 0.
  return scores.indexOf(Math.max(...scores))
}

/** The report of a week or a month, as the app gets it. */
export function periodReport({ first, days, begin, reports }: Period, language = '') {
  // Maps instead of filtering, to keep each night at the place of its day.
  const full = reports.map((report) => (report?.isFull ? report : undefined))
  const nights = full.map((report) => report?.analysis)
  const present = nights.filter((night) => night !== undefined)
  // Only the sentence is limited to two languages; the weekday names follow the requested language
  // itself.
  const words = language.startsWith('zh') ? 'zh' : 'en'
  const score = round(average(present.map(({ scale }) => scale)))
  // Each list gets its own filler for a gap: 0 for a duration, but -1 for wakings, where 0 is a
  // real result.
  const lists = Object.entries(series).map(([name, [read, none]]) => [
    name,
    nights.map((night) => (night ? read(night) : none)),
  ])
  const clock = (minute: (night: Analysis) => number) =>
    full.map((report) => (report ? clockText(report.clockAt(minute(report.analysis))) : ''))
  const comments = periodComments(full.filter((report) => report !== undefined))
  // The last day is inclusive, hence the - 1. Weekday names fit because a week starts on Monday; a
  // month gets "1", "2" and so on, and only a month gets the shares.
  return {
    startTime: dateText(first, '/'),
    endTime: dateText(first + days - 1, '/'),
    nowTime: begin,
    score,
    xAxisValue: days === 7 ? weekdays(language) : nights.map((_, day) => String(day + 1)),
    scoreEvaluation: evaluations[words][grade(score, classes)],
    factors: [],
    ...(Object.fromEntries(lists) as Series),
    startSleepValue: clock(({ asleepTime }) => asleepTime),
    wakeupValue: clock(({ asleepTime, duration }) => asleepTime + duration),
    avgHeartRate: comments.heartRateComment.state.avgHeartRate,
    avgBreathRate: comments.breathRateComment.state.avgBreathRate,
    avgHrv: variability(present),
    avgSnoreTime: snoreTime(present),
    avgAhIndex: comments.ahiComment.state.avgAhi,
    ...(days > 7 && shares(nights)),
    commentAnalysis: {
      scoreComment: { evaluate: grade(score, classes), state: { index: bestDay(nights) } },
      ...comments,
    },
  }
}
