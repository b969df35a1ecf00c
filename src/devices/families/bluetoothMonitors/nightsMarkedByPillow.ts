import type { MarkingPillowApi } from '../../../platform/kit/bluetoothMonitors'
import { kit } from '../../../platform/kit/kit'
import { eachNight } from '../../../platform/kit/storedNights'
import { listOf, number } from '../../../platform/read'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { local } from '../../../platform/storage/local'
import { timestamp } from '../../../platform/time/clock'
import { SECONDS_PER_MINUTE } from '../../../platform/time/units'
import { useRoot } from '../../../store/root'
import type { NightStore } from '../../history/nightStore'
import { ownNights } from '../../history/ownNights'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { transfer } from '../../links/transfer'

/** Nights in one upload. */
const BATCH = 7

const readStarts = listOf(number)

/** For pillows that remember which nights the server has, once the phone has marked them. */
export function nightsMarkedByPillow(link: BluetoothConnection<MarkingPillowApi>, device: BoundDevice): NightStore {
  /** The start times of nights that the server has, but that aren't marked in the pillow yet. */
  const key = `unmarked_nights_${useRoot().user.userId}_${device.deviceId}`
  const unmarked = () => readStarts(local.get(key)) ?? []
  const keep = (left: number[]) => (left.length ? local.set(key, left) : local.remove(key))

  /**
   * Marks one night at a time: a longer range might include a night that the server lacks. Two nights never begin
   * within the same minute.
   */
  const mark = (starttime: number) =>
    link.askNow('sleepDataMark', {
      starttime,
      endtime: starttime + SECONDS_PER_MINUTE - 1,
      syncState: 1,
      _retryTimes: 2,
      _retryInterval: 200,
    })

  async function markNights() {
    for (const start of unmarked()) {
      if (link.state !== 'connected') return
      const answer = await mark(start)
      if (answer.ok) keep(unmarked().filter((other) => other !== start))
      else if (answer.code === kit().BLE_RET.status.timeout) return
    }
  }

  const isMissing = (start: number) => ownNights(device).has(start) && !unmarked().includes(start)

  return {
    batch: BATCH,
    isEnough: () => true,
    async waiting() {
      await markNights()
      const question = { starttime: 0, endtime: timestamp(), type: 1, sort: 0, _retryTimes: 1 } as const
      const answer = await link.ask('sleepDataSummaryAll', question)
      if (!answer.ok) return answer
      const starts = answer.data.summaryList.map(({ startTime }) => startTime)
      return { ok: true, data: starts.filter(isMissing) }
    },
    fetch: (listener) =>
      transfer(link, (api, goesOn, completion) =>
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
            (night, place, total) => !isMissing(night.summary.startTime) || listener(night, place, total),
          ),
          completion,
        }),
      ),
    async settle(nights) {
      keep([...unmarked(), ...nights.map(({ summary }) => summary.startTime)])
      await markNights()
    },
  }
}
