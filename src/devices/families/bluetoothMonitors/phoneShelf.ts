import type { BluetoothApi } from '../../../platform/kit/bluetoothApi'
import { eachNight, type StoredNight, type Transfer } from '../../../platform/kit/storedNights'
import { api } from '../../../platform/server/client'
import { local } from '../../../platform/storage/local'
import { timestamp } from '../../../platform/time/clock'
import type { NightShelf } from '../../history/shelf'
import type { BoundDevice } from '../../kinds/boundDevice'
import { getDeviceConfig } from '../../kinds/registry'
import type { BluetoothWay } from '../../links/overBluetooth'
import { useRoot } from '../../store/root'

const MINUTE = 60
/** Minutes that make a night for a clip-on monitor. */
const SHORTEST = 180

/** The last minute on record. */
const endOf = ({ summary: { startTime, recordCount } }: StoredNight) => startTime + MINUTE * (recordCount - 1)

/** The newest night of this kind that the server has; a night on another monitor says nothing. */
async function newestOnServer(deviceType: number): Promise<number> {
  const answer = await api.historyDemo({ userId: useRoot().user.userId, deviceType })
  const { lastestDayReport: [night] = [], lastestDayReportInvalide: isSample } = answer.ok ? answer.data : {}
  return night && !isSample ? night.analysis.startTime : 0
}

/** The monitor doesn't know what the server has: the phone remembers up to where, for each user and device. */
export function phoneShelf<Api extends BluetoothApi>(
  link: BluetoothWay<Api>,
  fetch: (api: Api, record: Parameters<Transfer>[0]) => void,
  { deviceId, deviceType }: BoundDevice,
): NightShelf {
  const { clipOn, liveValues } = getDeviceConfig(deviceType)
  const key = () => `last_report_start_time_${useRoot().user.userId}_${deviceId}`
  const mark = async () => Number(local.get(key())) || (await newestOnServer(deviceType))
  return {
    size: Number.POSITIVE_INFINITY,
    isEnough: ({ summary }) => !clipOn || summary.recordCount >= SHORTEST,
    async fetch(hear) {
      const startTime = (await mark()) + 1
      const now = timestamp()
      return link.transfer((api, completion) =>
        fetch(api, {
          startTime,
          endTime: now - (now % MINUTE),
          evDataEnable: Boolean(clipOn && liveValues),
          summaryHandle: () => {},
          everyReportHandle: eachNight(hear),
          completion,
        }),
      )
    },
    async settle(nights) {
      // A monitor with a wrong clock may have dated its night next year.
      const newest = Math.min(timestamp(), Math.max(...nights.map(endOf)))
      if (newest > (Number(local.get(key())) || 0)) local.set(key(), newest)
    },
  }
}
