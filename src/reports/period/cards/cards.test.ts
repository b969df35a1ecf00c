/*
 * Checks the cards made from one sample report: which ones appear, and what their figures, colours
 * and texts for a day are. The helpers lay changes over the sample, pass it through `periodReport`
 * like an answer of the server, and give the result to `periodCards`, so reading and card making
 * are tested together. The texts are English until the last test loads other languages.
 */
import { beforeAll, describe, expect, test } from 'vitest'
import { loadTexts } from '../../../i18n'
import { type PeriodHistory, type PeriodReport, periodReport } from '../../../platform/server/periodRecords'
import type { ChartDescription } from '../../charts/chart'
import { kinds } from '../kinds'
import { periodCards } from '.'

beforeAll(() => loadTexts('en-us'))

/** A report from the server with two nights, and one day without. */
const sent = {
  startTime: '2025/04/28',
  endTime: '2025/05/04',
  nowTime: 1_745_769_600,
  score: 82,
  scoreValue: [80, -1, 84],
  xAxisValue: ['Mon', 'Tue', 'Wed'],
  sleepTimeValue: [450, 0, 425],
  sleepPercentageValue: [92, 0, 88],
  deepsleepPercentageValue: [25, 0, 0],
  startSleepValue: ['22:50', '', '00:30'],
  wakeupValue: ['06:40', '', '07:05'],
  awakeTimesValue: [2, -1, 0],
  outofbedTimesValue: [1, -1, 0],
  heartRateValue: [58, -1, 61],
  breathRateValue: [14, -1, 15],
  hrvRmssdValue: [44, 0, 90],
  hrvStressValue: [2, -1, 255],
  snoreIndexValue: [0, 0, 3],
  ahIndexValue: [0, 0, 6],
  avgHeartRate: 60,
  avgBreathRate: 15,
  avgHrv: 44,
  avgSnoreTime: 12,
  avgAhIndex: 3,
}
/**
 * Some values are special cases: "24:24" has to appear as 00:24, and 0.4 wakings as less than one.
 */
const comments = {
  scoreComment: { evaluate: 'good' },
  sleepTimeComment: { evaluate: 'sufficient', state: { avgVal: 450, lackSleep: 0 } },
  sleepEfficiencyComment: { evaluate: 'good', state: { avgEfficiency: 90, avgDeepSleep: 12 } },
  sleepRegularComment: { evaluate: 'regular', state: { avgStartTime: '24:24', avgGetUpTime: '06:52' } },
  sleepBreakUpComment: { evaluate: 'normal', state: { wakeup: 0.4, outOfBed: 0 } },
  ahiComment: { evaluate: 'normal', state: { avgAhi: 3 } },
  heartRateComment: { evaluate: 'height', state: { avgHeartRate: 60 } },
  breathRateComment: { evaluate: 'normal', state: { avgBreathRate: 15 } },
}
/**
 * `toEqual` also compares the order, so this list fixes the order of the cards on the page.
 */
const all = [
  'score',
  'duration',
  'efficiency',
  'regularity',
  'interruptions',
  'heart',
  'breath',
  'hrv',
  'snoring',
  'apnea',
]

/**
 * `more` is spread last and so wins over the sample. A field given as `undefined` replaces the
 * sample value and counts as missing.
 */
const read = (more: object = {}, commentAnalysis: object = comments) =>
  periodReport({ history: { ...sent, commentAnalysis, ...more } }) as PeriodReport
/**
 * Without a second argument the sample comments are used. A test that wants none has to pass `{}`.
 */
const cards = (more?: object, commentAnalysis?: object, kind = kinds.week) =>
  periodCards(read(more, commentAnalysis), kind)
const cardOf = (id: string, ...given: Parameters<typeof cards>) => cards(...given).find((card) => card.id === id)
const ids = (...given: Parameters<typeof cards>) => cards(...given).map(({ id }) => id)

/**
 * Calls the functions of a chart for each day, so that errors in them show up too. Days without a
 * value are not asked for a colour.
 */
const reported = ({ values, marks, textAt, colourOf }: ChartDescription) =>
  values.map((value, day) => [textAt(day), value !== null && colourOf?.(value, day), marks?.map(({ text }) => text)])

describe('missing or unexpected data', () => {
  const lists = Object.entries(sent).filter(([, value]) => Array.isArray(value))

  test.each(lists)('in %s removes at most one card', (name) => {
    // A missing list, an empty one, one with wrong types and a huge number, and one that is
    // shorter than the others.
    for (const odd of [undefined, null, [], [null, 'x', 1e18], [7]]) {
      const shown = cards({ [name]: odd })
      expect(shown.length, `${odd}`).toBeGreaterThanOrEqual(all.length - 1)
      // `join` writes missing elements of the nested arrays as empty text, so a card without a
      // chart or marks passes. What the pattern finds are words that a missing value left inside a
      // formatted text.
      expect(shown.map(({ chart }) => chart && reported(chart())).join(), `${odd}`).not.toMatch(/null|NaN|undefined/)
    }
  })

  test.each(Object.entries(comments))('in %s removes no card', (name, comment) => {
    // The comment is missing, has a grade that the cards don't know, or has a grade but no
    // `state`.
    for (const odd of [undefined, { ...comment, evaluate: 'unheard of' }, { evaluate: 'normal' }]) {
      expect(ids({}, { ...comments, [name]: odd })).toEqual(all)
    }
  })
})

// The average that means "no data" differs: 0 for the two rates, -1 for the others.
test.each<[string, Partial<PeriodHistory>, string]>([
  ['heart', { avgHeartRate: 0 }, 'heart'],
  ['breath', { avgBreathRate: 0 }, 'breath'],
  ['variability', { avgHrv: -1 }, 'hrv'],
  ['snoring', { avgSnoreTime: -1 }, 'snoring'],
  ['breathing events', { avgAhIndex: -1 }, 'apnea'],
])('without data for %s there is no card', (_, history, gone) => {
  expect(ids(history)).toEqual(all.filter((id) => id !== gone))
})

test('averages that the server doesn’t textAt are left out, and not shown as 0', () => {
  const missing = { score: undefined, avgHeartRate: undefined, avgBreathRate: undefined, avgHrv: undefined }
  const shown = cards(missing, {})
  expect(shown.map(({ id }) => id)).toEqual(all)
  // The snoring figure remains because it is counted from the daily list and needs no average.
  expect(shown.flatMap(({ figure }) => figure ?? [])).toEqual(['Moderate/Heavy Snoring  1 Days'])
})

test.each([
  ['regularity', 'Avg. Start Sleep 00:24, Avg.get up 06:52'],
  ['interruptions', 'Avg. Wakeup Less than 1 time(s), Avg. Left Bed 0 time(s)'],
  ['duration', 'Avg. 7H30M, 0d  sleep deprivation'],
  ['snoring', 'Moderate/Heavy Snoring  1 Days'],
])('the figure of the %s card', (id, figure) => expect(cardOf(id)?.figure).toBe(figure))

test('times before midnight are unchanged', () => {
  const sleepRegularComment = { evaluate: 'regular', state: { avgStartTime: '23:24', avgGetUpTime: '06:52' } }
  expect(cardOf('regularity', {}, { ...comments, sleepRegularComment })?.figure).toContain(' 23:24,')
})

test('a high heart rate has another colour in a week than in a month', () => {
  // The sample grades the heart rate as `height`, the one grade whose colour depends on the kind
  // of period.
  expect([kinds.week, kinds.month].map((kind) => cardOf('heart', {}, comments, kind)?.grade?.colour)).toEqual([
    '#ff9055',
    '#ffc255',
  ])
})

test('an invalid heart rate variability has no bar, and a valid one may have an unknown level', () => {
  // 255 marks an invalid value and 0 a missing one, so only 44 is left.
  const chart = cardOf('hrv', { hrvRmssdValue: [255, 0, 44] })?.chart?.()
  expect(chart?.values).toEqual([null, null, 44])
  // The scale ends just above 44, which shows that 255 was removed before the scale was made.
  expect(chart?.scale.max).toBe(50)
  // The stress value of this day is 255, which has no known level, yet the bar stays.
  expect(chart?.colourOf?.(44, 2)).toBe('#8982d6')
  expect(cardOf('hrv', { avgHrv: 255 })?.figure).toBe('HRV Avg.  Unknowns')
})

test('a tap shows the values of a day, and leaves out missing ones', () => {
  // Two spaces separate the date from the values, so the second piece is the text without the
  // date.
  const textAt = (id: string) => [0, 1, 2].map((day) => cardOf(id)?.chart?.().textAt(day).split('  ')[1])
  expect(textAt('efficiency')).toEqual([
    'Sleep Efficiency 92%\nDeep Sleep 25%',
    '--',
    'Sleep Efficiency 88%\nDeep Sleep --',
  ])
  // The first two days both have the degree 0, but the second has a score of -1 and therefore had
  // no night.
  expect(textAt('snoring')).toEqual(['None', '--', 'Moderate'])
  expect(textAt('hrv')).toEqual(['44ms\nStable condition', '--', '90ms\nUnknowns'])
})

test.each([
  ['ru', 1, 'Среднее 7ч30мин, недосып: 1 день'],
  ['ru', 3, 'Среднее 7ч30мин, недосып: 3 дня'],
  ['ja', 3, '平均7時間30分、睡眠不足3日'],
])('in %s the days with too little sleep (%i) are counted in its own way', async (language, lackSleep, figure) => {
  // The language stays loaded, and English is loaded just once before all tests, so tests with
  // English texts have to come before this one.
  await loadTexts(language)
  const sleepTimeComment = { evaluate: 'lack', state: { avgVal: 450, lackSleep } }
  expect(cardOf('duration', {}, { sleepTimeComment })?.figure).toBe(figure)
})
