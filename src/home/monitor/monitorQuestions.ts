import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { useRoot } from '../../devices/store/root'
import { ask } from '../../ui/alerts/ask'
import { wait } from '../../ui/lifetime'
import { goReport } from '../nights/goReport'
import type { BedSides } from './useBedSides'

/** The alert is gone before the report comes. */
const PAUSE = 500

/** After some hours the user may have slept enough: then the night ends, and its report opens. */
export async function askForReport(monitor: BoundDevice, sides: BedSides) {
  const answer = await ask({
    content: 'sleep_over_three_hour',
    confirm: 'view_report',
    cancel: 'give_up',
    stacked: true,
  })
  if (answer !== 'confirm') {
    useRoot().showSleepThreeHoursTip = false
    return
  }
  await wait(PAUSE)
  goReport('day', monitor, sides, true)
}
