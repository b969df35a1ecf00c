/*
 * Lists, adds, changes and deletes the alarms of one lamp on the server. The caller supplies the
 * requests to list and add; the other two are shared.
 */
import { api as server } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { LampAlarm } from '../../../platform/server/lampRecords'
import { belongsTo } from '../lampAlarm'
import type { SceneAlarm } from './alarms'
import type { ServerList } from './serverList'

/** The server's alarms of one lamp. The requests that list and add them differ by lamp. */
export const nearbyAlarms = (
  device: BoundDevice,
  list: typeof server.nearbyLampAlarms,
  add: typeof server.addAromaLightAlarm,
): ServerList<SceneAlarm> => ({
  number: 'seqid',
  async list() {
    const answer = await list()
    // `list` isn't told which lamp is meant, so other devices' alarms are dropped here. A failure
    // must stay `undefined`: an empty list would look as if the alarms were deleted.
    return answer.ok ? (answer.data.filter(belongsTo(device)) as (LampAlarm & SceneAlarm)[]) : undefined
  },
  add,
  change: server.changeNearbyLampAlarm,
  drop: ({ seqid = 0 }) => server.deleteNearbyLampAlarm({ seqid }),
})
