import { day, flag, id, listOf, number, or, type Read, type Reader, record, seriesOf, time, zone } from '../read'
import { nightOf } from '../time/timeOfDay'
import { leastRecorded } from './latestReports'

/**
 * Reports as the server sends them. Times are epoch seconds, durations minutes. Lists of a night have one entry a
 * minute; entry k is the minute at `startTime` + 60 × (`inbedTime` + k).
 *
 * A default means that nothing was measured. Where 0 would be a result, the member is optional instead, and screens
 * leave out what a night lacks.
 */

/** An unknown sleep stage counts as awake. */
const stage = (given: unknown) => [1, 2, 3].find((known) => known === number(given)) ?? 0

const summary = record({
  /** The kind of the monitor. */
  source: 0,
  /** Seconds east of UTC, where the bed stands. */
  timezone: zone,
  startTime: or(time, 0),
  originStartTime: or(time, 0),
  /** Minutes on record. */
  recordCount: 0,
  /** 51: too little was measured for a full report. */
  errorCode: 0,
  userId: 0,
  deviceId: '',
  /** Such as "02.03.00"; NUL characters may follow. */
  firmwareVers: '',
})
export type ReportSummary = Read<typeof summary>

const analysis = record(
  {
    /** The score, up to 100. 0: none. */
    scale: 0,
    /** Other than 0: the data are not sound. */
    flaginvalid: 0,
    startTime: or(time, 0),
    inbedTime: 0,
    /** 0 awake, 1 light, 2 middle, 3 deep. */
    sleepCurveArray: seriesOf(stage),
    /** The same from older monitors, which leave the list above empty. */
    sleepState: seriesOf(stage),
    /** Sums of 1 falls asleep, 2 wakes up, 4 out of bed, 8 breathing event. */
    sleepEventArray: seriesOf(0),
    /** 0 without any. */
    avgHeartRate: 0,
    avgBreathRate: 0,
    /** Grades are keys of our catalogue. */
    heartLevel: '',
    breathLevel: '',
    bodyLevel: '',
    ahiLevel: '',
    /**
     * Start and end as hour × 256 + minute, the hours between them, then the breathing events of each clock hour, also
     * of the first and the last one.
     */
    ahiArray: seriesOf(0),
    /** 0 to 4. */
    snore_level: seriesOf(0),
    snLevel: '',
    /** Heart rate variability in milliseconds. 0: none, 255: invalid. */
    hrvRmssd: 0,
    /** One value for five minutes; 0: none. */
    hrvArray: seriesOf(0),
    /** Minutes of the day; 0: not told. */
    hrvStart: 0,
    hrvEnd: 0,
    hrvLevel: '',
    /** How strongly the sleeper moved, 0 to 300; from clip-on monitors alone. */
    motionIntensityArray: seriesOf(0),
  },
  {
    /** From `startTime` to falling asleep. */
    asleepTime: number,
    /** Asleep. */
    duration: number,
    mdDeepSleepPerc: number,
    mdRemSleepPerc: number,
    mdLightSleepPerc: number,
    mdWakeSleepPerc: number,
    outOfBedCount: number,
    /** Breathing events per hour. */
    ahIndex: number,
    /** Seconds. */
    apneaDuration: number,
    ahiMaxDur: number,
    /** Breathing events from an obstructed airway, and those without one. */
    osaCnt: number,
    csaCnt: number,
    /** Per mille of the night. */
    snore_high_proportion: number,
    snore_mid_proportion: number,
    snore_low_proportion: number,
    snore_non_proportion: number,
    snore_number: number,
    snore_duration: number,
    /** 0 extreme stress to 3 full of energy, 255: invalid. */
    hrvStress: number,
    /** Of the last 30 days. 255: too few nights. */
    hrvRmssdMean: number,
    hrvRmssdMin: number,
    hrvRmssdMax: number,
  },
)
export type ReportAnalysis = Read<typeof analysis>

const detail = record({
  /** 0 and 255: no value. */
  heartRate: seriesOf(0),
  breathRate: seriesOf(0),
  /** What the monitor detected. If the sleeper turned over, `statusValue` tells how far. */
  status: seriesOf(0),
  statusValue: seriesOf(0),
  /** °C and percent in the bedroom. 255: no value. */
  eTemp: seriesOf(255),
  eHumidity: seriesOf(255),
})
export type ReportDetail = Read<typeof detail>

const adviceParts = record(
  {
    title: '',
    /** A shorter title for lists. */
    listTitle: '',
    /** What was measured. */
    param: '',
    deducted: '',
    factor: '',
    risk: '',
    advice: '',
    literature: '',
  },
  {
    /** The points that it cost. */
    deductMark: number,
  },
)
export type ReportAdviceItem = Read<typeof adviceParts>

/** A reason why the score is lower, with at least one of its titles. Screens leave out empty texts. */
const adviceItem: Reader<ReportAdviceItem> = (given) => {
  const reported = adviceParts(given)
  const title = reported?.title || reported?.listTitle
  return reported && title ? { ...reported, title } : undefined
}

const parts = record(
  {
    dataDate: or(day, ''),
    /** The start of the user's oldest and newest night. If it is missing, the screen offers both directions. */
    minStarttime: or(time, 0),
    maxStarttime: or(time, Number.POSITIVE_INFINITY),
    summary,
    analysis,
    detail,
  },
  { thirdAdvice: record({ comment: '', advices: listOf(adviceItem) }) },
)
/** A `Night` with all that was measured in it. */
export type DetailedNight = Read<typeof parts>

/**
 * Any part of a night may be missing; the others are shown. Several parts hold its start and its length. A night
 * without a start is unreadable, because the next and the previous night are requested by it.
 */
const night: Reader<DetailedNight> = (given) => {
  const reported = parts(given)
  const startTime = reported && (reported.analysis.startTime || reported.summary.startTime)
  if (!startTime) return undefined
  const { summary, analysis, detail } = reported
  const { length } = analysis.sleepCurveArray.length ? analysis.sleepCurveArray : detail.breathRate
  return {
    ...reported,
    dataDate: reported.dataDate || nightOf(startTime, summary.timezone),
    summary: {
      ...summary,
      startTime: summary.startTime || startTime,
      recordCount: summary.recordCount || length || leastRecorded(analysis),
    },
    analysis: { ...analysis, startTime },
  }
}

export const dailyReport = record(
  {
    history: night,
    /** A sample, as the user has no night of their own. */
    demoHistory: flag,
  },
  {
    /** About the sleeper. */
    userExt: record({}, { temperatureType: number }),
    userInfo: record({}, { gender: number }),
  },
)
export type DailyReport = Read<typeof dailyReport>

/** A night in the calendar. */
export const calendarNight = record({
  date: day,
  score: 0,
  recordCount: 0,
  errorCode: 0,
  startTime: time,
  flaginvalid: 0,
})
export type CalendarNight = Read<typeof calendarNight>

export const explanation = record({
  title: '',
  /** Markup, in which the two characters \n stand for a line break. */
  description: id,
})
export type Explanation = Read<typeof explanation>
