import type { ClockAlarm } from '../../../platform/kit/clockApi'
import { api, type Reply } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { ServerClockAlarm } from '../../../platform/server/lampRecords'
import { type Outcome, SETTING_UP } from '../../capabilities/outcome'

/** The server's names of the fields, and those of the clock. */
const names = {
  seqid: 'alarmId',
  isOpen: 'alarmFlag',
  available: 'isValid',
  weekday: 'week',
  lightIntensity: 'brightness',
  volum: 'volume',
  musicSeqid: 'musicId',
  cycle: 'lazyCount',
  lazy: 'lazyTime',
}

const renamed = <Renamed>(record: object, names: Record<string, string>) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [names[name] ?? name, value])) as Renamed
const serverNames = Object.fromEntries(Object.entries(names).map(([server, clock]) => [clock, server]))

/** A clock that is offline may get the change later, or never. The user mustn't rely on it. */
export function serverOutcome(answer: Reply<unknown>): Outcome {
  if (answer.ok) return 'done'
  return answer.status === SETTING_UP ? 'refused' : 'unconfirmed'
}

/** The clock gets its alarms from the server. */
export const serverAlarms = ({ deviceType }: BoundDevice) => ({
  async list() {
    const answer = await api.clockAlarms({ deviceType })
    return answer.ok ? answer.data.map((alarm) => renamed<ClockAlarm>(alarm, names)) : undefined
  },
  keep: async (alarm: ClockAlarm) =>
    serverOutcome(await api.changeClockAlarm({ ...renamed<ServerClockAlarm>(alarm, serverNames), deviceType })),
})
