/*
 * Makes the card for heart rate variability. Each bar takes its height from one list and its
 * colour and description from the stress list, joined by the index of the day.
 */
import { Activity } from '@lucide/vue'
import { t } from '../../../i18n'
import { fill } from '../../../ui/texts'
import { halfAndWhole } from '../../charts/scales'
import { stressLevel, stressLevels, unknownStress } from '../../levels'
import type { CardMaker } from './card'
import { hasData, ofDays, pickPeriodSeries } from './days'

/**
 * In the list it removes the bar of the day; as the average it is shown as a word.
 */
const INVALID = 255
const unit = 'ms'

export const hrv: CardMaker = ({ history }, kind) => {
  const { avgHrv, hrvStressValue } = history
  const stressOf = (day: number) => stressLevel(hrvStressValue[day])
  // A stress value below 0 also removes the bar. One of 255 doesn't: the day keeps its bar, with
  // the unknown level.
  const values = pickPeriodSeries(history, 'hrvRmssdValue', 1).map((value, day) =>
    value === INVALID || hrvStressValue[day] < 0 ? null : value,
  )
  if (!hasData(values, avgHrv, -1)) return
  const said = avgHrv === INVALID ? t('invalid_value') : avgHrv + unit
  return {
    id: 'hrv',
    icon: Activity,
    title: t('hrv'),
    help: 'hrv',
    figure: avgHrv === undefined ? undefined : `HRV ${fill('average_value', said)}`,
    chart: () => ({
      ...ofDays(history, kind, { values, say: (value, day) => `${value}${unit}\n${t(stressOf(day).name)}` }),
      form: 'bars',
      scale: halfAndWhole(values),
      colourOf: (_, day) => stressOf(day).colour,
    }),
    parts: [...[...stressLevels].reverse(), unknownStress].map(({ name, colour }) => ({ label: t(name), colour })),
  }
}
