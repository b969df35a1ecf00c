import type { BoundDevice } from '../../platform/server/deviceRecords'
import { beginMoment, LONG_WAY } from '../../platform/time/moment'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { wait } from '../../ui/lifetime'
import { goReport } from '../nights/goReport'
import type { BedSides } from './useBedSides'

/** Time for the alert to close before the report opens, in milliseconds. */
const PAUSE = 500

/** Asks whether the user has finished sleeping. If so, ends the night and opens its report. */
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
  const isInTime = beginMoment(LONG_WAY)
  await wait(PAUSE)
  goReport('day', monitor, sides, { syncReport: true, isInTime })
}
