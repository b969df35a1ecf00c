import { day, id, number, oneOf, or, type Read, type Reader, record, seriesOf, time } from '../read'
import { stringToDate } from '../time/spans'

/** The server's rating of one topic, and the figures behind it. */
const comment = <Word extends string, Figures extends object>(evaluate: Reader<Word>, figures: Figures) =>
  record({}, { evaluate, state: record(figures) })

/** One of these texts. Any other text counts as the last one. */
const oneOfOrLast =
  <Word extends string>(...words: Word[]): Reader<Word> =>
  (given) =>
    oneOf(...words)(given) ?? (id(given) ? words[words.length - 1] : undefined)

/**
 * Lists have one entry per day. The default stands for a day without a value. If it is -1, every negative number means
 * the same.
 */
const reported = record(
  {
    /** The first day. */
    startTime: day,
    /** The time by which requests name this period, and those of the user's oldest and newest one. */
    nowTime: or(time, 0),
    minStarttime: or(time, 0),
    maxStarttime: or(time, 0),

    /** 0: none. */
    score: 0,
    scoreValue: seriesOf(-1),
    /** The label below each day. */
    xAxisValue: seriesOf(''),
    /** The server's sentence, in the user's language. */
    scoreEvaluation: '',

    /** Minutes. */
    sleepTimeValue: seriesOf(0),
    fallasleepTimeValue: seriesOf(0),
    /** Percent of the time in bed, and of the night. */
    sleepPercentageValue: seriesOf(0),
    deepsleepPercentageValue: seriesOf(0),
    /** "22:50" */
    startSleepValue: seriesOf(''),
    wakeupValue: seriesOf(''),
    awakeTimesValue: seriesOf(-1),
    outofbedTimesValue: seriesOf(-1),
    /** Per minute. */
    heartRateValue: seriesOf(-1),
    breathRateValue: seriesOf(-1),
    /** Milliseconds; 255 is invalid. */
    hrvRmssdValue: seriesOf(0),
    /** 0 extreme stress to 3 full of energy, 255 invalid. */
    hrvStressValue: seriesOf(-1),
    /** 0 none to 4 severe. */
    snoreIndexValue: seriesOf(0),
    /** Breathing events per hour. */
    ahIndexValue: seriesOf(0),
    /** On average: the time of snoring, and breathing events per hour. -1: no monitor has measured it. */
    avgSnoreTime: -1,
    avgAhIndex: -1,

    commentAnalysis: record(
      {},
      {
        scoreComment: comment(oneOfOrLast('superb', 'good', 'average', 'bad'), {}),
        sleepTimeComment: comment(oneOf('lack', 'sufficient', 'excess'), { avgVal: number, lackSleep: number }),
        sleepEfficiencyComment: comment(oneOfOrLast('superb', 'good', 'bad'), {
          avgEfficiency: number,
          avgDeepSleep: number,
        }),
        /** Midnight is "24:00". */
        sleepRegularComment: comment(oneOfOrLast('regular', 'irregular'), { avgStartTime: id, avgGetUpTime: id }),
        sleepBreakUpComment: comment(oneOfOrLast('normal', 'more'), { wakeup: number, outOfBed: number }),
        /** "height" is the server's word for high. */
        ahiComment: comment(oneOf('normal', 'low', 'mid', 'height'), { avgAhi: number }),
        heartRateComment: comment(oneOf('normal', 'height', 'low'), { avgHeartRate: number }),
        breathRateComment: comment(oneOf('normal', 'height', 'low'), { avgBreathRate: number }),
      },
    ),
  },
  {
    /** Averages of the whole period. 0: there are no rates. */
    avgHeartRate: number,
    avgBreathRate: number,
    /** -1: there are no values, 255: none is valid. */
    avgHrv: number,

    /** Percent of a month's days, by their score. */
    wonderfulPerc: number,
    goodPerc: number,
    normalPerc: number,
    poorPerc: number,
    noRecordPerc: number,
  },
)

/** A missing `nowTime` is replaced with the start of the first day. */
const history: Reader<Read<typeof reported>> = (given) => {
  const period = reported(given)
  return period && { ...period, nowTime: period.nowTime || stringToDate(period.startTime).getTime() / 1000 }
}

/** A week or a month of nights. */
export const periodReport = record(
  {
    history,
    /** The user has asked for the period after this one. It isn't over, so it has no report yet. */
    isRunning: false,
  },
  {
    /** About the sleeper. Missing in public reports. */
    userInfo: record({}, { gender: number }),
  },
)
export type PeriodReport = Read<typeof periodReport>
export type PeriodHistory = PeriodReport['history']
