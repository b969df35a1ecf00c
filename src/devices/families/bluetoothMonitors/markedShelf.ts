import type { MarkingPillowApi } from '../../../platform/kit/bluetoothMonitors'
import { kit } from '../../../platform/kit/kit'
import { eachNight } from '../../../platform/kit/storedNights'
import { listOf, number } from '../../../platform/read'
import { local } from '../../../platform/storage/local'
import { timestamp } from '../../../platform/time/clock'
import type { NightShelf } from '../../history/shelf'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { useRoot } from '../../store/root'

/** Nights that the server takes at once. */
const BATCH = 7
/** Seconds; no two nights begin within them. */
const MINUTE = 60

const starts = listOf(number)

/** The pillow itself remembers which nights the server has, as soon as it has been told. */
export function markedShelf(link: BluetoothConnection<MarkingPillowApi>, { deviceId }: BoundDevice): NightShelf {
  /** Starts of nights that the server has, but the pillow hasn't heard so yet. */
  const key = `unmarked_nights_${useRoot().user.userId}_${deviceId}`
  const untold = () => starts(local.get(key)) ?? []
  const keep = (left: number[]) => (left.length ? local.set(key, left) : local.remove(key))

  /** Each night by itself: a range over several might cover one that the server lacks. */
  const mark = (starttime: number) =>
    link.askNow('sleepDataMark', {
      starttime,
      endtime: starttime + MINUTE - 1,
      syncState: 1,
      _retryTimes: 2,
      _retryInterval: 200,
    })

  async function tellPillow() {
    for (const start of untold()) {
      if (link.state !== 'connected') return
      const answer = await mark(start)
      if (answer.ok) keep(untold().filter((other) => other !== start))
      else if (answer.code === kit().BLE_RET.status.timeout) return
    }
  }

  const isTaken = (start: number) => untold().includes(start)

  return {
    batch: BATCH,
    isEnough: () => true,
    async waiting() {
      await tellPillow()
      const question = { starttime: 0, endtime: timestamp(), type: 1, sort: 0 } as const
      const answer = await link.ask('sleepDataSummaryAll', question)
      if (!answer.ok) return answer
      const starts = answer.data.summaryList.map(({ startTime }) => startTime)
      return { ok: true, data: starts.filter((start) => !isTaken(start)) }
    },
    fetch: (hear) =>
      link.transfer((api, goesOn, completion) =>
        api.downloadNewPillowHistoryData({
          startTime: 0,
          endTime: timestamp(),
          evDataEnable: false,
          type: 1,
          sort: 0,
          zip: true,
          summaryHandle: goesOn,
          everyReportHandle: eachNight(
            goesOn,
            (night, place, total) => isTaken(night.summary.startTime) || hear(night, place, total),
          ),
          completion,
        }),
      ),
    async settle(nights) {
      keep([...untold(), ...nights.map(({ summary }) => summary.startTime)])
      await tellPillow()
    },
  }
}
