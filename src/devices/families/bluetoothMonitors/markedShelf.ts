import type { MarkingPillowApi } from '../../../platform/kit/bluetoothMonitors'
import { eachNight, type StoredNight } from '../../../platform/kit/storedNights'
import { listOf, number, record } from '../../../platform/read'
import { local } from '../../../platform/storage/local'
import { timestamp } from '../../../platform/time/clock'
import type { NightShelf } from '../../history/shelf'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { BluetoothWay } from '../../links/overBluetooth'
import { useRoot } from '../../store/root'

/** Nights that the server takes at once. */
const BATCH = 7

interface Range {
  starttime: number
  endtime: number
}
const ranges = listOf(record({ starttime: number, endtime: number }))

/** The pillow itself remembers which nights the server has, as soon as it has been told. */
export function markedShelf(link: BluetoothWay<MarkingPillowApi>, { deviceId }: BoundDevice): NightShelf {
  /** The server has these, but the pillow was lost before it could be told. */
  const key = () => `unmarked_nights_${useRoot().user.userId}_${deviceId}`
  const untold = () => ranges(local.get(key())) ?? []
  const keep = (left: Range[]) => (left.length ? local.set(key(), left) : local.remove(key()))

  async function mark(range: Range) {
    const answer = await link.askNow('sleepDataMark', { ...range, syncState: 1, _retryTimes: 2, _retryInterval: 200 })
    if (answer.ok) keep(untold().filter(({ starttime }) => starttime !== range.starttime))
  }

  const isTaken = (start: number) => untold().some(({ starttime, endtime }) => start >= starttime && start <= endtime)

  return {
    size: BATCH,
    isEnough: () => true,
    async waiting() {
      for (const range of untold()) await mark(range)
      const question = { starttime: 0, endtime: timestamp(), type: 1, sort: 0 } as const
      const answer = await link.ask('sleepDataSummaryAll', question)
      if (!answer.ok) return answer
      const starts = answer.data.summaryList.map(({ startTime }) => startTime)
      return { ok: true, data: starts.filter((start) => !isTaken(start)) }
    },
    fetch: (hear) =>
      link.transfer((api, completion) =>
        api.downloadNewPillowHistoryData({
          startTime: 0,
          endTime: timestamp(),
          evDataEnable: false,
          type: 1,
          sort: 0,
          zip: true,
          summaryHandle: () => {},
          everyReportHandle: eachNight(
            (night, place, total) => isTaken(night.summary.startTime) || hear(night, place, total),
          ),
          completion,
        }),
      ),
    async settle(nights: StoredNight[]) {
      const starts = nights.map(({ summary }) => summary.startTime)
      const range = { starttime: Math.min(...starts), endtime: Math.max(...starts) }
      keep([...untold(), range])
      await mark(range)
    },
  }
}
