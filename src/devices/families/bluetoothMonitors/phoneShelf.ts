import type { BluetoothApi } from '../../../platform/kit/bluetoothApi'
import { allNights, type StoredNight, type Transfer } from '../../../platform/kit/storedNights'
import { time } from '../../../platform/read'
import { api } from '../../../platform/server/client'
import { local } from '../../../platform/storage/local'
import { timestamp } from '../../../platform/time/clock'
import type { NightShelf } from '../../history/shelf'
import type { BoundDevice } from '../../kinds/boundDevice'
import { getDeviceConfig } from '../../kinds/registry'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { useRoot } from '../../store/root'

const MINUTE = 60
/** Minutes that make a night for a clip-on monitor. */
const SHORTEST = 180

/** The last minute on record. */
const endOf = ({ summary: { startTime, recordCount } }: StoredNight) => startTime + MINUTE * (recordCount - 1)

/**
 * Where the newest night of this kind begins that the server has, 0 without one; a night on another monitor says
 * nothing.
 */
async function newestOnServer(deviceType: number): Promise<number | undefined> {
  const answer = await api.historyDemo({ userId: useRoot().user.userId, deviceType })
  if (!answer.ok) return undefined
  const { lastestDayReport: [night] = [], lastestDayReportInvalide: isSample } = answer.data
  return night && !isSample ? night.analysis.startTime : 0
}

/** The monitor doesn't know what the server has: the phone remembers up to where, for each user and device. */
export function phoneShelf<Api extends BluetoothApi>(
  link: BluetoothConnection<Api>,
  fetch: (api: Api, record: Parameters<Transfer>[0]) => void,
  { deviceId, deviceType }: BoundDevice,
): NightShelf {
  const { clipOn, liveValues } = getDeviceConfig(deviceType)
  const key = `last_report_start_time_${useRoot().user.userId}_${deviceId}`
  const mark = () => time(local.get(key))
  /** Never past the current time: a clock that was wrong may have dated a night next year, and later ones follow. */
  const move = (to: number) => local.set(key, Math.min(to, timestamp()))

  return {
    async prepare() {
      const known = mark() ?? (await newestOnServer(deviceType))
      if (known !== undefined) move(known)
      return known !== undefined
    },
    isEnough: ({ summary }) => !clipOn || summary.recordCount >= SHORTEST,
    fetch(hear, tell) {
      const now = timestamp()
      return link.transfer((api, goesOn, completion) =>
        fetch(api, {
          startTime: (mark() ?? 0) + 1,
          endTime: now - (now % MINUTE),
          evDataEnable: Boolean(clipOn && liveValues),
          summaryHandle: goesOn,
          everyReportHandle(place, total) {
            if (goesOn()) tell(place, total)
            return goesOn()
          },
          completion(code, given) {
            const nights = (goesOn() && allNights(given)) || []
            for (const [place, night] of nights.entries()) hear(night, place, nights.length)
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
