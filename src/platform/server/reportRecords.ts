/**
 * Reports as the server sends them. Times are epoch seconds, durations minutes. Lists of a night have one entry a minute;
 * entry k is the minute at `startTime` + 60 × (`inbedTime` + k).
 */

export interface ReportSummary {
  /** The kind of the monitor. */
  source: number
  /** Seconds east of UTC, where the bed stands. */
  timezone: number
  startTime: number
  originStartTime: number
  /** Minutes on record. */
  recordCount: number
  /** 51: too little was measured for a full report. */
  errorCode: number
  userId: number | string
  deviceId: string
  /** Such as "02.03.00"; NUL characters may follow. */
  firmwareVers?: string
}

export interface ReportAnalysis {
  /** The score, up to 100. 0: none. */
  scale: number
  /** Other than 0: the data are not sound. */
  flaginvalid: number
  startTime: number
  inbedTime: number
  /** From `startTime` to falling asleep. */
  asleepTime: number
  /** Asleep. */
  duration: number
  /** 0 awake, 1 light, 2 middle, 3 deep. */
  sleepCurveArray: number[]
  /** The same of older monitors, which leave the list above empty. */
  sleepState: number[]
  /** Sums of 1 falls asleep, 2 wakes up, 4 out of bed, 8 breathing event. */
  sleepEventArray?: number[]
  mdDeepSleepPerc: number
  mdRemSleepPerc: number
  mdLightSleepPerc: number
  mdWakeSleepPerc: number
  outOfBedCount: number
  /** 0 without any. */
  avgHeartRate: number
  avgBreathRate: number
  /** Grades are keys of our catalogue. */
  heartLevel: string
  breathLevel: string
  bodyLevel: string
  /** Breathing events an hour. */
  ahIndex: number
  ahiLevel: string
  /** Start and end as hour × 256 + minute, hours between them, then the events of each clock hour. */
  ahiArray: number[]
  /** Seconds. */
  apneaDuration: number
  ahiMaxDur: number
  /** Breathing events from an obstructed airway, and those without one. */
  osaCnt: number
  csaCnt: number
  /** 0 to 4. */
  snore_level?: number[]
  snLevel: string
  /** Per mille of the night. */
  snore_high_proportion: number
  snore_mid_proportion: number
  snore_low_proportion: number
  snore_non_proportion: number
  snore_number: number
  snore_duration: number
  /** Heart rate variability in milliseconds. 0: none, 255: invalid. */
  hrvRmssd: number
  /** One value for five minutes; 0: none. */
  hrvArray: number[]
  /** Minutes of the day; 0: not told. */
  hrvStart: number
  hrvEnd: number
  hrvLevel: string
  /** 0 extreme stress to 3 full of energy, 255: invalid. */
  hrvStress: number
  /** Of the last 30 days. 255: too few nights. */
  hrvRmssdMean: number
  hrvRmssdMin: number
  hrvRmssdMax: number
  /** How strongly the sleeper moved, 0 to 300; from clip-on monitors alone. */
  motionIntensityArray: number[]
}

export interface ReportDetail {
  /** 0 and 255: no value. */
  heartRate: number[]
  breathRate: number[]
  /** What the monitor felt; at a turn-over `statusValue` tells how far. */
  status: number[]
  statusValue: number[]
  /** °C and percent in the bedroom. 255: no value. */
  eTemp?: number[]
  eHumidity?: number[]
}

/** What cost points. Empty texts are left out. */
export interface ReportAdviceItem {
  title: string
  /** A shorter title for lists. */
  listTitle: string
  /** The points. */
  deductMark: number
  /** What was measured. */
  param: string
  deducted: string
  factor: string
  risk: string
  advice: string
  literature: string
}

interface ReportAdvices {
  comment: string
  advices: ReportAdviceItem[]
}

export interface DailyHistoryEntry {
  /** "2025-05-01" */
  dataDate: string
  /** Where the user's oldest and newest night begin. */
  minStarttime: number
  maxStarttime: number
  summary: ReportSummary
  analysis: ReportAnalysis
  detail: ReportDetail
  thirdAdvice?: ReportAdvices
}

export interface DailyReport {
  history: DailyHistoryEntry
  /** A sample, as the user has no night of their own. */
  demoHistory?: boolean
  /** Of whoever slept. */
  userExt?: { temperatureType?: number | string }
  userInfo?: { gender?: number | string }
}

/** A night in the calendar. */
export interface CalendarNight {
  /** "2025-05-01" */
  date: string
  score: number
  recordCount: number
  errorCode: number
  startTime: number
  flaginvalid: number
}

export interface Explanation {
  title: string
  /** Markup, in which the two characters \n stand for a line break. */
  description: string
}
