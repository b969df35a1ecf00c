import type { BluetoothApi } from '../../../platform/kit/bluetoothApi'
import { allNights, type StoredNight, type Transfer } from '../../../platform/kit/storedNights'
import { time } from '../../../platform/read'
import { api } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { newestNight } from '../../../platform/server/latestReports'
import { local } from '../../../platform/storage/local'
import { timestamp } from '../../../platform/time/clock'
import { SECONDS_PER_MINUTE } from '../../../platform/time/units'
import { useRoot } from '../../../store/root'
import type { NightStore } from '../../history/nightStore'
import { ownNights } from '../../history/ownNights'
import { getDeviceConfig } from '../../kinds/registry'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { transfer } from '../../links/transfer'

/** The shortest night of a clip-on monitor that is uploaded, in minutes. */
const SHORTEST = 180

/** The last recorded minute. */
const endOf = ({ summary: { startTime, recordCount } }: StoredNight) =>
  startTime + SECONDS_PER_MINUTE * (recordCount - 1)

/** The start of the server's newest night from this kind of monitor; 0 without one. */
async function newestOnServer(deviceType: number): Promise<number | undefined> {
  const answer = await api.historyDemo({ userId: useRoot().user.userId, deviceType })
  if (!answer.ok) return undefined
  const night = newestNight(answer.data)
  // Some servers name the newest night of all monitors, if this kind has none.
  const isOther = night?.summary.source && night.summary.source !== deviceType
  return night && !isOther ? night.analysis.startTime : 0
}

/**
 * For monitors that don't know which nights the server has. The phone remembers the last one, for each user and device.
 */
export function nightsMarkedByPhone<Api extends BluetoothApi>(
  link: BluetoothConnection<Api>,
  download: (api: Api, record: Parameters<Transfer>[0]) => void,
  device: BoundDevice,
): NightStore {
  const { deviceId, deviceType } = device
  const { clipOn, liveValues } = getDeviceConfig(deviceType)
  const key = `last_report_start_time_${useRoot().user.userId}_${deviceId}`
  const mark = () => time(local.get(key))
  /** Never later than now: a wrong clock may have dated a night next year, which would hide the following ones. */
  const move = (to: number) => local.set(key, Math.min(to, timestamp()))

  return {
    /** Another phone of the user may have uploaded some nights. */
    async prepare() {
      const known = mark()
      const newest = await newestOnServer(deviceType)
      if (newest === undefined) return false
      if (known === undefined || (newest > known && newest < timestamp())) move(newest)
      return true
    },
    uploadTime: clipOn ? undefined : (nights) => 10 * Math.ceil(nights / 40) + 10,
    isEnough: ({ summary }) => !clipOn || summary.recordCount >= SHORTEST,
    fetch(listener, tell) {
      const now = timestamp()
      const own = ownNights(device)
      return transfer(link, (api, goesOn, completion) =>
        download(api, {
          startTime: Math.max(mark() ?? 0, own.since) + 1,
          endTime: now - (now % SECONDS_PER_MINUTE),
          evDataEnable: Boolean(clipOn && liveValues),
          summaryHandle: goesOn,
          everyReportHandle(place, total) {
            if (goesOn()) tell(place, total)
            return goesOn()
          },
          completion(code, given) {
            const nights = ((goesOn() && allNights(given)) || []).filter(({ summary }) => own.has(summary.startTime))
            for (const [place, night] of nights.entries()) listener(night, place, nights.length)
            completion(code)
          },
        }),
      )
    },
    async settle(nights) {
      move(Math.max(mark() ?? 0, ...nights.map(endOf)))
    },
  }
}
