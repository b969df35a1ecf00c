/*
 * Makes the card for breathing events per hour. The bars come from the list of the history, while
 * figure and grade come from the comment of the server, so the card can appear without them.
 */
import { Waves } from '@lucide/vue'
import { decimal, t } from '../../../i18n'
import { fill } from '../../../ui/texts'
import { halfAndWhole } from '../../charts/scales'
import { ahiLevels, colours } from '../../levels'
import { type CardMaker, graded } from './card'
import { ofDays, ofNights } from './days'

const grades = {
  normal: { word: 'no_risk', colour: colours.good },
  low: { word: 'low_risk', colour: colours.low },
  mid: { word: 'medium_risk', colour: colours.poor },
  height: { word: 'high_risk', colour: colours.poor },
} as const

/**
 * Goes from the highest level down and takes the first whose `from` is reached, which needs
 * `ahiLevels` in ascending order. The copy keeps `reverse` from changing the shared list. Values
 * below all limits get the first level.
 */
const levelOf = (events: number) => [...ahiLevels].reverse().find(({ from }) => events >= from) ?? ahiLevels[0]

export const apnea: CardMaker = ({ history }, kind) => {
  const { evaluate, state } = history.commentAnalysis.ahiComment ?? {}
  const values = ofNights(history, 'ahIndexValue')
  // A missing average doesn't remove the card, because `undefined < 0` is false.
  if (history.avgAhIndex < 0 || !values.length) return
  const unit = t('events_per_hour')
  return {
    id: 'apnea',
    icon: Waves,
    title: t('apnea_index'),
    help: 'ahi',
    figure: state && fill('average_value', `${decimal(state.avgAhi)} ${unit}`),
    grade: graded(grades, evaluate),
    chart: () => ({
      ...ofDays(history, kind, { values, say: (events) => `${events} ${unit}` }),
      form: 'bars',
      scale: halfAndWhole(values),
      unit,
      colourOf: (events) => levelOf(events).colour,
    }),
    parts: ahiLevels.map(({ name, colour }) => ({ label: t(name), colour })),
  }
}
