/*
 * Wraps the server's alarm calls as the `ServerBook` of one lamp, with `seqid` as the number.
 * `list` narrows the answer to this device, and `add` falls back on it.
 */
import { done } from '../../../platform/result'
import { api as server } from '../../../platform/server/client'
import type { LampAlarm } from '../../../platform/server/lampRecords'
import type { BoundDevice } from '../../kinds/boundDevice'
import { belongsTo, numberOfNew } from '../shared/lampAlarm'
import type { SceneAlarm } from './alarms'
import type { ServerBook } from './books'

/** The server's alarms of one lamp. Two lamps are told of and added to in different ways. */
export function nearbyAlarms(
  device: BoundDevice,
  ask: typeof server.nearbyLampAlarms,
  add: typeof server.addAromaLightAlarm,
): ServerBook<SceneAlarm> {
  async function list() {
    const answer = await ask()
    return answer.ok ? (answer.data.filter(belongsTo(device)) as (LampAlarm & SceneAlarm)[]) : undefined
  }
  return {
    number: 'seqid',
    list,
    async add(alarm) {
      const added = await add(alarm)
      // An answer without a number isn't enough, since the lamp is told alarms by number: the list
      // is fetched again to find the new one. A failed fetch counts as an empty list.
      if (!added.ok || added.data.seqid) return added
      return done({ seqid: numberOfNew((await list()) ?? [], alarm) })
    },
    change: server.changeNearbyLampAlarm,
    drop: ({ seqid = 0 }) => server.deleteNearbyLampAlarm({ seqid }),
  }
}
