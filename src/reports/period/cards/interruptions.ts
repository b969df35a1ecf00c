/*
 * Draws two counts for each day as lines on one scale, leaving the bed in front and waking up
 * faintly behind. The lines come from the history and the averages in the figure from the server's
 * comment, so without a comment the chart still appears.
 */
import { AlarmClock } from '@lucide/vue'
import { decimal, t } from '../../../i18n'
import { fill, unitOf } from '../../../ui/texts'
import { times } from '../../charts/scales'
import { colours, faint, frontDot } from '../../levels'
import { type CardMaker, graded } from './card'
import { dotsOfTwo, ofDays, pickPeriodSeries } from './days'

/**
 * The keys are grades of the server. For another one `graded` returns `undefined`, and the card
 * has no grade.
 */
const grades = {
  normal: { word: 'normal', colour: colours.good },
  more: { word: 'excessive', colour: colours.poor },
} as const

/** An average, with the space that the following text lacks. */
const often = (count: number) => `${count > 0 && count < 1 ? t('less_than_1_time') : decimal(count)} `

/** How often the user woke up, and how often they left the bed. */
export const interruptions: CardMaker = ({ history }, kind) => {
  const { evaluate, state } = history.commentAnalysis.sleepBreakUpComment ?? {}
  // 0 is a real count here, so the default limit stays and only negative values become `null`.
  const wakings = {
    name: t('average_times_of_wake_up'),
    values: pickPeriodSeries(history, 'awakeTimesValue'),
    say: String,
  }
  const leavings = { name: t('left_bed'), values: pickPeriodSeries(history, 'outofbedTimesValue'), say: String }
  if (!wakings.values.length || !leavings.values.length) return
  return {
    id: 'interruptions',
    icon: AlarmClock,
    title: t('sleep_interruptions'),
    help: 'sleep_interrupt',
    figure: state && fill('average_waking_hours', often(state.wakeup), often(state.outOfBed)),
    grade: graded(grades, evaluate),
    // Both functions take the front line first. With 2 wakings and 1 time out of bed, a week shows
    // the 2 above its dot and the 1 below.
    chart: () => ({
      ...ofDays(history, kind, leavings, wakings),
      form: 'line',
      scale: times(wakings.values, leavings.values),
      unit: unitOf('how_often'),
      gaps: 'joined',
      marks: dotsOfTwo(leavings, wakings, kind),
    }),
    parts: [
      { label: leavings.name, colour: frontDot },
      { label: wakings.name, colour: faint },
    ],
  }
}
