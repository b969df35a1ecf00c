import type { ClockAlarm } from '../../../platform/kit/clockApi'
import { api, type Reply } from '../../../platform/server/client'
import type { ServerClockAlarm } from '../../../platform/server/lampRecords'
import { type Outcome, SETTING_UP } from '../../capabilities/outcome'
import type { BoundDevice } from '../../kinds/boundDevice'

/** What the server calls so, clocks call otherwise. */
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

/** One that is away may get it later, or never: nobody should sleep in the belief that it has. */
export function serverOutcome(answer: Reply<unknown>): Outcome {
  if (answer.ok) return 'done'
  return answer.status === SETTING_UP ? 'refused' : 'unheard'
}

/** The clock gets its alarms from the server. */
export const alarmKeeper = ({ deviceType }: BoundDevice) => ({
  async list() {
    const answer = await api.clockAlarms({ deviceType })
    return answer.ok ? answer.data.map((alarm) => renamed<ClockAlarm>(alarm, names)) : undefined
  },
  keep: async (alarm: ClockAlarm) =>
    serverOutcome(await api.changeClockAlarm({ ...renamed<ServerClockAlarm>(alarm, serverNames), deviceType })),
})
