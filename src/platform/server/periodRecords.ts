/** A week or a month of nights. Lists have one entry a day; a day without a value has the mark that stands beside its list. */
export interface PeriodHistory {
  /** First and last day: "2025/04/28". */
  startTime: string
  endTime: string
  /** The moment by which the period is asked for, and those of the user's oldest and newest one. Epoch seconds. */
  nowTime: number
  minStarttime: number
  maxStarttime: number

  score: number
  /** -1 */
  scoreValue: number[]
  /** What stands below each day. */
  xAxisValue: string[]
  /** The server's sentence, in the user's language. */
  scoreEvaluation: string

  /** Minutes; 0 or less. */
  sleepTimeValue: number[]
  fallasleepTimeValue: number[]
  /** Percent of the time in bed, and of the night; 0 or less. */
  sleepPercentageValue: number[]
  deepsleepPercentageValue: number[]
  /** "22:50"; empty. */
  startSleepValue: string[]
  wakeupValue: string[]
  /** Negative. */
  awakeTimesValue: number[]
  outofbedTimesValue: number[]
  /** A minute; -1. */
  heartRateValue: number[]
  breathRateValue: number[]
  /** Milliseconds; 0 or less, 255 is invalid. */
  hrvRmssdValue: number[]
  /** 0 extreme stress to 3 full of energy, 255 invalid; negative. */
  hrvStressValue: number[]
  /** 0 none to 4 severe. */
  snoreIndexValue: number[]
  /** Breathing events an hour; 0 or less. */
  ahIndexValue: number[]

  /** 0 without any. */
  avgHeartRate: number
  avgBreathRate: number
  /** -1 without any, 255 invalid. */
  avgHrv: number
  /** -1 without any. */
  avgSnoreTime: number
  avgAhIndex: number

  /** Percent of a month's days, by their score. */
  wonderfulPerc?: number
  goodPerc?: number
  normalPerc?: number
  poorPerc?: number
  noRecordPerc?: number

  /** What the server says of each matter, and the figures behind it. "height" is its word for high. */
  commentAnalysis: {
    scoreComment: Comment<'superb' | 'good' | 'average' | 'bad'>
    sleepTimeComment: Comment<'lack' | 'sufficient' | 'excess', { avgVal: number; lackSleep: number }>
    sleepEfficiencyComment: Comment<'superb' | 'good' | 'bad', { avgEfficiency: number; avgDeepSleep: number }>
    /** Midnight is "24:00". */
    sleepRegularComment: Comment<'regular' | 'irregular', { avgStartTime: string; avgGetUpTime: string }>
    sleepBreakUpComment: Comment<'normal' | 'more', { wakeup: number; outOfBed: number }>
    ahiComment: Comment<'normal' | 'low' | 'mid' | 'height', { avgAhi: number }>
    heartRateComment: Comment<'normal' | 'height' | 'low', { avgHeartRate: number }>
    breathRateComment: Comment<'normal' | 'height' | 'low', { avgBreathRate: number }>
  }
}

interface Comment<Word, Figures = unknown> {
  evaluate: Word
  state: Figures
}

export interface PeriodReport {
  history: PeriodHistory
  /** Of whoever slept; not of somebody who shares with everybody. */
  userInfo?: { gender?: number | string }
  /** The user asked for what comes after the newest period, which is not over yet. */
  isRunning: boolean
}
