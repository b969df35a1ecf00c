import type { Reader } from '../../../platform/read'
import { api as server } from '../../../platform/server/client'
import { type LampAlarm, lampAlarm } from '../../../platform/server/lampRecords'
import type { BoundDevice } from '../../kinds/boundDevice'
import { belongsTo } from '../lampAlarm'
import type { SceneAlarm } from './alarms'
import type { ServerBook } from './serverBook'

/** As the phone remembers one. */
export const readAlarm = lampAlarm as unknown as Reader<SceneAlarm>

/** The server's alarms of one lamp. Two lamps are told of and added to in different ways. */
export const nearbyAlarms = (
  device: BoundDevice,
  list: typeof server.nearbyLampAlarms,
  add: typeof server.addAromaLightAlarm,
): ServerBook<SceneAlarm> => ({
  number: 'seqid',
  async list() {
    const answer = await list()
    return answer.ok ? (answer.data.filter(belongsTo(device)) as (LampAlarm & SceneAlarm)[]) : undefined
  },
  add,
  change: server.changeNearbyLampAlarm,
  drop: ({ seqid = 0 }) => server.deleteNearbyLampAlarm({ seqid }),
})
