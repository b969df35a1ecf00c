import { BedDouble } from '@lucide/vue'
import { t } from '../../../i18n'
import { fill, duration as inWords } from '../../../ui/texts'
import { fiveSteps } from '../../charts/scales'
import { colours } from '../../levels'
import { type CardMaker, graded } from './card'
import { ofDays, pickPeriodSeries } from './days'

const grades = {
  lack: { word: 'lack_of', colour: colours.poor },
  sufficient: { word: 'adequate', colour: colours.good },
  excess: { word: 'excessive', colour: colours.poor },
}

export const duration: CardMaker = ({ history }, kind) => {
  const { sleepTimeComment } = history.commentAnalysis
  const hours = pickPeriodSeries(history, 'sleepTimeValue', 1).map((minutes) => minutes && minutes / 60)
  if (!sleepTimeComment || !hours.length) return
  const { avgVal, lackSleep } = sleepTimeComment.state
  return {
    id: 'duration',
    icon: BedDouble,
    title: t('duration_sleep_tital'),
    help: 'sleep_duration',
    figure: fill('duration_of_sleep', inWords(avgVal), fill('days', lackSleep).replace(/\s/g, '')),
    grade: graded(grades, sleepTimeComment.evaluate),
    chart: () => ({
      ...ofDays(history, kind, { values: hours, say: (asleep) => inWords(Math.round(60 * asleep)) }),
      form: 'bars',
      scale: fiveSteps(hours),
      unit: t('hour'),
    }),
  }
}
