import { day, listOf, number, oneOf, or, type Read, record, time } from '../read'

/** What the server says of a matter, and the figures behind it. */
const comment = <Word extends string, Figures extends object>(words: Word[], figures: Figures) =>
  record({ evaluate: oneOf(...words), state: record(figures) })

/** Lists have one entry a day; each names the mark of a day without a value. Where a mark is negative, so may others be. */
const history = record(
  {
    /** First and last day. */
    startTime: day,
    endTime: day,
    /** The moment by which the period is asked for, and those of the user's oldest and newest one. */
    nowTime: time,
    minStarttime: or(time, 0),
    maxStarttime: or(time, 0),

    score: 0,
    scoreValue: listOf(-1),
    /** What stands below each day. */
    xAxisValue: listOf(''),
    /** The server's sentence, in the user's language. */
    scoreEvaluation: '',

    /** Minutes. */
    sleepTimeValue: listOf(0),
    fallasleepTimeValue: listOf(0),
    /** Percent of the time in bed, and of the night. */
    sleepPercentageValue: listOf(0),
    deepsleepPercentageValue: listOf(0),
    /** "22:50" */
    startSleepValue: listOf(''),
    wakeupValue: listOf(''),
    awakeTimesValue: listOf(-1),
    outofbedTimesValue: listOf(-1),
    /** A minute. */
    heartRateValue: listOf(-1),
    breathRateValue: listOf(-1),
    /** Milliseconds; 255 is invalid. */
    hrvRmssdValue: listOf(0),
    /** 0 extreme stress to 3 full of energy, 255 invalid. */
    hrvStressValue: listOf(-1),
    /** 0 none to 4 severe. */
    snoreIndexValue: listOf(0),
    /** Breathing events an hour. */
    ahIndexValue: listOf(0),

    /** Of the whole period, with the same marks. */
    avgHeartRate: 0,
    avgBreathRate: 0,
    avgHrv: -1,
    avgSnoreTime: -1,
    avgAhIndex: -1,

    commentAnalysis: record(
      {},
      {
        scoreComment: comment(['superb', 'good', 'average', 'bad'], {}),
        sleepTimeComment: comment(['lack', 'sufficient', 'excess'], { avgVal: 0, lackSleep: 0 }),
        sleepEfficiencyComment: comment(['superb', 'good', 'bad'], { avgEfficiency: 0, avgDeepSleep: 0 }),
        /** Midnight is "24:00". */
        sleepRegularComment: comment(['regular', 'irregular'], { avgStartTime: '', avgGetUpTime: '' }),
        sleepBreakUpComment: comment(['normal', 'more'], { wakeup: 0, outOfBed: 0 }),
        /** "height" is the server's word for high. */
        ahiComment: comment(['normal', 'low', 'mid', 'height'], { avgAhi: 0 }),
        heartRateComment: comment(['normal', 'height', 'low'], { avgHeartRate: 0 }),
        breathRateComment: comment(['normal', 'height', 'low'], { avgBreathRate: 0 }),
      },
    ),
  },
  {
    /** Percent of a month's days, by their score. */
    wonderfulPerc: number,
    goodPerc: number,
    normalPerc: number,
    poorPerc: number,
    noRecordPerc: number,
  },
)

/** A week or a month of nights. */
export const periodReport = record(
  {
    history,
    /** The user asked for what comes after the newest period, which is not over yet. */
    isRunning: false,
  },
  {
    /** Of whoever slept; not of somebody who shares with everybody. */
    userInfo: record({}, { gender: number }),
  },
)
export type PeriodReport = Read<typeof periodReport>
