/*
 * Builds reports with `testNight`, passes them to `nightCards` or directly to a chart function,
 * and compares the cards, labels, values and marks. The first tests look at which cards a monitor
 * gets and at damaged data, the later ones at single subjects. Charts are functions on the cards,
 * so a test must call them before anything in them is checked. The expected texts are English
 * except in the last test, which loads German.
 */
import { beforeAll, describe, expect, test } from 'vitest'
import { testNight } from '../../../../tests/testNight'
import { loadTexts } from '../../../i18n'
import {
  type DailyReport,
  dailyReport,
  type ReportAnalysis,
  type ReportDetail,
  type ReportSummary,
} from '../../../platform/server/reportRecords'
import type { ChartDescription } from '../../charts/chart'
import { nightCards } from '.'
import { scaleAround } from './air'
import { eventsPerHour } from './apnea'
import { variability } from './hrv'
import { sleepCurve } from './sleepCycle'

beforeAll(() => loadTexts('en-us'))

/**
 * Has a value for every subject, so a card that is absent from a row of the table below is absent
 * because of the summary and not for lack of data.
 */
const measuredAll = {
  analysis: {
    avgHeartRate: 62,
    avgBreathRate: 15,
    hrvRmssd: 44,
    snore_level: [0],
    sleepCurveArray: [1],
    ahiLevel: 'no_risk',
    motionIntensityArray: [0],
  },
  detail: { eTemp: [21], eHumidity: [48], status: [0] },
}
/**
 * Joins the ids in the order of the cards, so a changed order fails as well as a missing card.
 */
const cardsOf = (summary: Partial<ReportSummary>, analysis: Partial<ReportAnalysis> = {}) =>
  nightCards(testNight({ summary, analysis: { ...measuredAll.analysis, ...analysis }, detail: measuredAll.detail }))
    .map(({ id }) => id)
    .join(' ')
/**
 * Uses source 38 unless a test names another, because the source decides which cards exist. A
 * missing card throws with its id, which tells more than a failed comparison with undefined.
 */
const cardOf = (id: string, analysis: Partial<ReportAnalysis>, detail: Partial<ReportDetail> = {}, source = 38) => {
  const card = nightCards(testNight({ summary: { source }, analysis, detail })).find((card) => card.id === id)
  if (!card) throw new Error(`no card ${id}`)
  return card
}
const chartIn = (...given: Parameters<typeof cardOf>) => {
  const { chart } = cardOf(...given)
  if (!chart) throw new Error(`no chart in ${given[0]}`)
  return chart()
}

describe('a night shows what its monitor measures', () => {
  // The firmware decides about apnea, with a limit for each kind of monitor: source 52 has the
  // card at 02.01 but not at 02.00.01, and source 58 has it at 02.03.00 but not at 02.02.09. Zero
  // characters after a version must not disturb the comparison. Short records and those with error
  // 51 lose the sleep cycle, apnea and hrv.
  test.each<[string, Partial<ReportSummary>, string]>([
    ['under the sheet', { source: 37 }, 'sleepCycle heart breath turnOver temperature humidity'],
    [
      'a mattress',
      { source: 38, firmwareVers: '02.00.02' },
      'sleepCycle apnea hrv heart breath movement temperature humidity',
    ],
    [
      'bedding that is too old for pauses of the breath',
      { source: 52, firmwareVers: '02.00.01' },
      'sleepCycle hrv heart breath movement',
    ],
    ['bedding', { source: 52, firmwareVers: '02.01' }, 'sleepCycle apnea hrv heart breath movement'],
    [
      'a motion bed',
      { source: 58, firmwareVers: '02.03.00\0\0' },
      'sleepCycle apnea snoring hrv heart breath movement',
    ],
    ['an older motion bed', { source: 58, firmwareVers: '02.02.09' }, 'sleepCycle snoring hrv heart breath movement'],
    ['a clip-on monitor', { source: 17 }, 'sleepCycle intensity temperature humidity'],
    ['a pillow’s sensor under a mattress', { source: 20500 }, 'sleepCycle heart breath movement'],
    ['a former pad', { source: 34 }, 'sleepCycle'],
    ['the phone itself', { source: -1 }, 'sleepCycle movement'],
    [
      'a short record',
      { source: 38, recordCount: 179, firmwareVers: '02.00.02' },
      'heart breath movement temperature humidity',
    ],
    ['a long record with too little data', { source: 38, errorCode: 51 }, 'heart breath movement temperature humidity'],
  ])('%s', (_, summary, cards) => expect(cardsOf(summary)).toBe(cards))

  test('and no card for rates that it couldn’t measure', () => {
    // The heart rate is still 62 here, but a breath rate of 0 removes the heart card too.
    expect(cardsOf({ source: 38 }, { avgBreathRate: 0, hrvRmssd: 0 })).toBe('sleepCycle movement temperature humidity')
    // A list with nothing but 255 counts as no readings, just like an empty one.
    expect(nightCards(testNight({ detail: { eTemp: [255, 255], eHumidity: [] } }))).toEqual([])
  })
})

test('a night with missing or unexpected data is still shown', () => {
  // Asks for the text of every point and the colour of every value that isn't null, since these
  // functions run only when a chart is used and could fail there unnoticed.
  const draw = ({ values, textAt, colourOf }: ChartDescription) =>
    values.map((value, place) => [textAt(place), value !== null && colourOf?.(value, place)])
  const { history } = testNight({ ...measuredAll, summary: { source: 58 } })
  for (const part of ['summary', 'analysis', 'detail'] as const) {
    for (const name of Object.keys(history[part])) {
      // One field at a time gets each of these values while the others stay intact, so the message
      // of a failure names the field and the value that caused it.
      for (const odd of [undefined, null, -1, 4, 255, 1e18, [], [null, -1, 4, 1e18]]) {
        const report = dailyReport({
          history: { ...history, [part]: { ...history[part], [name]: odd } },
        }) as DailyReport
        expect(
          () => nightCards(report).map(({ chart }) => chart && draw(chart())),
          `${part}.${name}: ${odd}`,
        ).not.toThrow()
      }
    }
  }
})

test('what a night lacks is left out, and not shown as 0', () => {
  // Has levels and lists but no averages, durations or counts. Figures must then be undefined and
  // facts empty, and only hrv has a number to show.
  const analysis = { sleepCurveArray: [0, 1, 2, 1], ahiLevel: 'low_risk', snore_level: [0, 1], hrvRmssd: 44 }
  const cards = nightCards(testNight({ summary: { source: 58, firmwareVers: '02.03.00' }, analysis }))
  expect(cards.map(({ id, figure, parts, facts }) => [id, figure, parts, facts])).toEqual([
    ['sleepCycle', undefined, [], []],
    ['apnea', undefined, undefined, []],
    ['snoring', undefined, [], []],
    ['hrv', 'HRV Avg.  44ms', undefined, []],
  ])
})

describe('the sleep cycle', () => {
  const curve = (analysis: Partial<ReportAnalysis>) => sleepCurve(testNight({ analysis }).history)

  test('has a gap while the bed is empty, but not when sleep begins or ends', () => {
    // Heights run against the stages: 1, 2 and 3 become 2, 1 and 0, and both -1 and 0 become 3.
    // Only event 4 makes a gap, while 5 and 6 leave the height as it is.
    const { values } = curve({ sleepCurveArray: [-1, 1, 2, 0, 3, 0], sleepEventArray: [0, 5, 0, 4, 0, 6] })
    expect(values).toEqual([3, 2, 1, null, 0, 3])
  })

  test('of a clip-on monitor has no gaps, since it doesn’t detect an empty bed', () => {
    const analysis = { sleepCurveArray: [1, 0, 1], sleepEventArray: [0, 4, 0] }
    // Both calls read the same night, so the different gap style and text come from the source
    // alone.
    const toldBy = (source: number) => {
      const { gaps, textAt } = sleepCurve(testNight({ summary: { source }, analysis }).history)
      return [gaps, textAt(1)]
    }
    expect([toldBy(38), toldBy(17)]).toEqual([
      ['dashed', '22:41  Left Bed'],
      ['joined', '22:41  --'],
    ])
  })

  test('of an older monitor is read from another list', () => {
    // The heights are turned round as in the other list: 0 becomes 3, and 3 becomes 0.
    expect(curve({ sleepState: [0, 3] }).values).toEqual([3, 0])
  })

  // The curve has places 0 to 3. Sleep from minute 1 for 3 minutes ends at 4, just behind the last
  // place, and is marked at 3 with its true time, 22:44. With 60 minutes the end is far outside
  // and has no mark.
  test.each<[string, Partial<ReportAnalysis>, string]>([
    ['a whole night', { asleepTime: 1, duration: 3 }, '22:41 at 1, 22:44 at 3'],
    ['a night without its length', { asleepTime: 1 }, '22:41 at 1'],
    ['a night that doesn’t textAt when sleep began', { duration: 3 }, ''],
    ['stages that end before the sleep', { asleepTime: 1, duration: 60 }, '22:41 at 1'],
  ])('marks only times that were reported: %s', (_, analysis, shown) => {
    const { marks = [] } = curve({ sleepCurveArray: [0, 1, 1, 1], ...analysis })
    expect(marks.map(({ text, place }) => `${text} at ${place}`).join(', ')).toBe(shown)
  })

  test('has times in the bed’s time zone, also after midnight', () => {
    // Times count from 22:40 and places from the time in bed. Sleep begins at 15, which is 22:55
    // and place 15 - 5 = 10. It ends at 15 + 75 = 90, which is 00:10 and place 85.
    const { labels, marks, textAt } = curve({
      sleepCurveArray: Array(90).fill(1),
      inbedTime: 5,
      asleepTime: 15,
      duration: 75,
    })
    expect([labels[0], labels[89]]).toEqual(['22:45', '00:14'])
    expect(marks?.map(({ place, text }) => [place, text])).toEqual([
      [10, '22:55'],
      [85, '00:10'],
    ])
    expect(textAt(75)).toBe('00:00  Light')
  })
})

describe('heart and breath', () => {
  const rates = { avgHeartRate: 62, avgBreathRate: 15 }

  test('have a gap where nothing was measured', () => {
    const { values, marks, textAt } = chartIn('heart', rates, { heartRate: [60, 0, 255, 70, 70, 58] })
    expect(values).toEqual([60, null, null, 70, 70, 58])
    // Of two equal extremes the later one is marked, here 70 at place 4 and not at 3.
    expect(marks?.map(({ place, text }) => `${text} at ${place}`)).toEqual(['70 at 4', '58 at 5'])
    expect([textAt(1), textAt(3)]).toEqual(['22:41  --bpm', '22:43  70bpm'])
  })

  // The gender may arrive as a number or as text, and without one the band is the same as for '2'.
  test.each([
    [1, [10, 20]],
    ['2', [12, 22]],
    [undefined, [12, 22]],
  ])('the normal breath rate depends on the gender (%s)', (gender, band) => {
    const report = testNight({ analysis: rates, detail: { breathRate: [15] }, userInfo: { gender } })
    expect(
      nightCards(report)
        .find(({ id }) => id === 'breath')
        ?.chart?.().band,
    ).toEqual(band)
  })

  test('a very high heart rate still fits the scale', () => {
    expect(chartIn('heart', rates, { heartRate: [160] }).scale).toEqual({ min: 0, max: 200, step: 50 })
  })
})

describe('breathing events', () => {
  // The first three numbers come before the counts, so a test passes them even if it needs only
  // what follows.
  const perHour = (...ahiArray: number[]) => eventsPerHour(testNight({ analysis: { ahiArray } }).history)

  test('are counted per hour, also after midnight', () => {
    const { labels, textAt } = perHour(22 * 256 + 15, 256 + 15, 3, 2, 7, 0, 1)
    expect(labels).toEqual(['22:00', '23:00', '00:00', '01:00'])
    expect([textAt(1), textAt(2)]).toEqual([
      'Suspected apnea/hypopnea 7 Times\n23:00~24:00',
      'Suspected apnea/hypopnea 0 Times\n00:00~01:00',
    ])
  })

  test.each([
    [43, 50],
    [57, 60],
    [60, 60],
  ])('%i in an hour need a scale up to %i', (most, max) => {
    // The maximum is the count rounded up to a multiple of ten, and 60 stays 60. The step is half
    // of it, so 43 gives lines at 0, 25 and 50.
    expect(perHour(0, 0, 2, 1, most).scale).toEqual({ min: 0, max, step: max / 2 })
  })

  test('get redder with their number, and a limit belongs to the lower level', () => {
    const { colourOf } = perHour(0, 0, 1, 1)
    // Takes the counts on both sides of each limit: 5 already has the second colour, but 15 and 30
    // still have the colour of the level below.
    const shades = [4, 5, 15, 16, 30, 31].map((events) => colourOf?.(events, 0))
    expect(shades).toEqual(['#1dc07f', '#ffc255', '#ffc255', '#ff9055', '#ff9055', '#f55858'])
  })
})

describe('heart rate variability', () => {
  const chartOf = (analysis: Partial<ReportAnalysis>) => variability(testNight({ analysis }).history)

  test('can begin at midnight or before it', () => {
    // Start and end are minutes of the day and the values are five minutes apart: 1435 is 23:55,
    // and the next label wraps to 00:00. If both are 0, no time is known and the labels are empty.
    const labelsFrom = (hrvStart: number, hrvEnd: number) => chartOf({ hrvArray: [40, 0, 44], hrvStart, hrvEnd }).labels
    expect(labelsFrom(1435, 5)).toEqual(['23:55', '00:00', '00:05'])
    expect(labelsFrom(0, 10)).toEqual(['00:00', '00:05', '00:10'])
    expect(labelsFrom(0, 0)).toEqual(['', '', ''])
  })

  test('without any change still has a scale', () => {
    // The highest value rounds to 40 like the lowest, so the maximum is raised to 50 and the step
    // is 10 / 5 = 2.
    expect(chartOf({ hrvArray: [40, 40] }).scale).toEqual({ min: 40, max: 50, step: 2 })
  })

  // 255 stands for an unknown value. The range has a minimum of 0 and a maximum of 255, and one
  // unknown end is enough to replace the whole range by a text.
  const invalid = { hrvRmssd: 255, hrvStress: 255, hrvRmssdMean: 255, hrvRmssdMin: 0, hrvRmssdMax: 255 }
  const sound = { hrvRmssd: 44, hrvStress: 1, hrvRmssdMean: 43, hrvRmssdMin: 35, hrvRmssdMax: 55 }
  test.each([
    [invalid, 'HRV Avg.  Unknowns', ['Unknowns', 'Insufficient data', 'Insufficient data']],
    [sound, 'HRV Avg.  44ms', ['A little pressure.', '43ms', '35~55ms']],
  ])('shows which values are unknown', (analysis, figure, facts) => {
    const card = cardOf('hrv', analysis)
    expect(card.figure).toBe(figure)
    expect(card.facts?.map(({ value }) => value)).toEqual(facts)
  })
})

describe('the air of the bedroom', () => {
  // For 21 to 27 the tens are 20 and 30, a quarter of the distance is rounded up to 3, and four
  // steps end at 32. For 5 and 5 the extra room would start the scale at -10, but the least value
  // holds it at 0.
  test.each([
    [21, 27, undefined, { min: 20, max: 32, step: 3 }],
    [45, 45, 0, { min: 30, max: 62, step: 8 }],
    [5, 5, 0, { min: 0, max: 20, step: 5 }],
    [-3, 2, undefined, { min: -10, max: 10, step: 5 }],
  ])('from %i to %i', (lowest, highest, least, scale) => expect(scaleAround(lowest, highest, least)).toEqual(scale))

  // In Fahrenheit 20.5 stays 68.9 in the chart and is rounded to 69 only in the range and the
  // marks. Equal readings get one mark instead of two at the same height.
  test.each([
    ['2', [0, 255, 20.5], 'Range 32~69℉', [32, null, 68.9], ['69', '32']],
    ['1', [0, 255, 20.5], 'Range 0~20.5℃', [0, null, 20.5], ['20.5', '0']],
    ['1', [22, 22], 'Range 22~22℃', [22, 22], ['22']],
  ])('is shown in the unit of the night’s user (%s)', (temperatureType, eTemp, figure, values, marks) => {
    const report = testNight({ detail: { eTemp }, userExt: { temperatureType } })
    const card = nightCards(report).find(({ id }) => id === 'temperature')
    expect(card?.figure).toBe(figure)
    const chart = card?.chart?.()
    expect([chart?.values, chart?.marks?.map(({ text }) => text)]).toEqual([values, marks])
  })
})

test('a turn in bed is shown with its strength, other movements without', () => {
  // The strengths of 9 belong to statuses that are no turns, so they must not appear in the turn
  // chart. The movement chart ignores strengths and shows just 0 or 1.
  const detail = { status: [0, 6, 14, 4, 35], statusValue: [9, 2, 5, 9, 9] }
  expect(chartIn('turnOver', {}, detail, 37)).toMatchObject({ values: [0, 2, 5, 0, 0], scale: { max: 6 } })
  expect(chartIn('movement', {}, detail).values).toEqual([0, 1, 0, 1, 1])
})

test('in other languages a rate has its own words for a grade that movements also have', async () => {
  // The language stays German afterwards, because English is loaded only once before all tests. A
  // test with English texts has to come before this one.
  await loadTexts('de')
  const analysis = { avgHeartRate: 129, avgBreathRate: 15, heartLevel: 'excessive', bodyLevel: 'excessive' }
  const gradeOf = (id: string) => cardOf(id, analysis, { status: [0] }).grade
  expect([gradeOf('heart'), gradeOf('movement')]).toEqual([
    { text: 'Viel zu hoch', colour: '#f55858' },
    { text: 'Zu viel', colour: '#f55858' },
  ])
})
