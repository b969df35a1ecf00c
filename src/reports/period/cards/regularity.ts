/*
 * Draws the times of falling asleep and getting up as two lines over the days. Clock texts become
 * minutes since midnight for the chart, and `clockOf` turns them back into text. The average times
 * in the figure stay texts from the server.
 */
import { CalendarClock } from '@lucide/vue'
import { t } from '../../../i18n'
import { clockOf } from '../../../platform/time/timeOfDay'
import { MINUTES_PER_DAY } from '../../../platform/time/units'
import { fill } from '../../../ui/texts'
import { colours, faint, frontDot } from '../../levels'
import { type CardMaker, graded } from './card'
import { clockTextsToMinutes, dotsOfTwo, ofDays } from './days'

const grades = {
  regular: { word: 'sleep_pattern_regular', colour: colours.good },
  irregular: { word: 'sleep_pattern_irregular', colour: colours.poor },
} as const

/** The server writes the hour after midnight as "24". */
const readable = (clock: string) => clock.replace(/^24/, '00')

/**
 * Maps minutes to the times beside the chart. With 360 the list has 0, 360, 720 and 1080; the end
 * of the day is added separately, as "24:00". `every` should divide the day evenly.
 */
function timesBeside(every: number) {
  const times = Array.from({ length: MINUTES_PER_DAY / every }, (_, step) => [step * every, clockOf(step * every)])
  return { ...Object.fromEntries(times), [MINUTES_PER_DAY]: '24:00' }
}

/** The times of falling asleep and getting up. */
export const regularity: CardMaker = ({ history }, kind) => {
  const { evaluate, state } = history.commentAnalysis.sleepRegularComment ?? {}
  // "22:50" becomes 1370, and the empty text of a day without a night becomes `null`.
  const asleep = { name: t('fell_asleep'), values: clockTextsToMinutes(history.startSleepValue), say: clockOf }
  const up = { name: t('got_up'), values: clockTextsToMinutes(history.wakeupValue), say: clockOf }
  if (!asleep.values.length || !up.values.length) return
  return {
    id: 'regularity',
    icon: CalendarClock,
    title: t('sleep_regularity'),
    help: 'sleep_rule',
    // The English text has no space before the first time.
    figure: state && fill('sleep_regularity_value', ` ${readable(state.avgStartTime)}`, readable(state.avgGetUpTime)),
    grade: graded(grades, evaluate),
    // The scale is the whole day, whatever the values: 22:50 lies near its end, and 00:30, at 30,
    // near its start.
    chart: () => ({
      ...ofDays(history, kind, up, asleep),
      form: 'line',
      scale: { min: 0, max: MINUTES_PER_DAY, step: kind.timeEvery },
      words: timesBeside(kind.timeEvery),
      gaps: 'joined',
      marks: dotsOfTwo(up, asleep, kind),
    }),
    parts: [
      { label: up.name, colour: frontDot },
      { label: asleep.name, colour: faint },
    ],
  }
}
