/*
 * Makes the card for snoring. The server's value for a day is an index into `degrees`, which
 * supplies words, colours and the end of the scale, so the order of that list matters.
 */
import { AudioLines } from '@lucide/vue'
import { t } from '../../../i18n'
import { counted } from '../../../ui/texts'
import { colours } from '../../levels'
import type { CardMaker } from './card'
import { ofDays, ofNights } from './days'

/** From none to severe. */
const degrees = [
  { word: 'none', colour: colours.good },
  { word: 'minimal', colour: colours.fair },
  { word: 'mild_a', colour: colours.low },
  { word: 'moderate_a', colour: colours.poor },
  { word: 'severe_a', colour: colours.bad },
] as const
/**
 * The index of `moderate_a` in `degrees`.
 */
const MODERATE = 3

export const snoring: CardMaker = ({ history }, kind) => {
  // 0 can mean no snoring or no night; `ofNights` tells them apart by the score.
  const values = ofNights(history, 'snoreIndexValue')
  if (history.avgSnoreTime < 0 || !values.length) return
  const words = degrees.map(({ word }) => t(word))
  // Days without a value count as 0, so 0, `null` and 3 give one day.
  const loudDays = values.filter((degree) => (degree ?? 0) >= MODERATE).length
  return {
    id: 'snoring',
    icon: AudioLines,
    title: t('snoring_degree'),
    help: 'snore_analysis',
    figure: `${t('sev_snoring')}  ${counted(loudDays, 'unit_report')}`,
    chart: () => ({
      ...ofDays(history, kind, { values, say: (degree) => words[degree] ?? '--' }),
      form: 'bars',
      scale: { min: 0, max: degrees.length - 1, step: 1 },
      words: { ...words },
      // An index outside the list gives no colour instead of an error.
      colourOf: (degree) => degrees[degree]?.colour,
    }),
    parts: degrees.map(({ colour }, degree) => ({ label: words[degree], colour })),
  }
}
