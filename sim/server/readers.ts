import { Refused } from '../faults'
import type { Account } from './accounts'
import type { Report } from './reports/report'
import type { Call } from './server'

/** The user whose reports are requested. */
export function ownerOf({ fields, region, server }: Call): Account {
  const owner = server.accounts.list.find(
    (account) => account.userId === Number(fields.userId) && account.region === region,
  )
  if (!owner) throw new Refused(1003)
  return owner
}

/** Reports can be read by the user, by friends, and by the user of the other side of the bed if they are shared. */
function mayRead({ account, server }: Call, userId: number): boolean {
  const { devices, friends } = server
  const beds = devices.of(account.userId).flatMap(({ deviceId }) => devices.bindings(deviceId))
  const shares = beds.some((held) => held.userId === userId && held.dataShareFlag === 0)
  return userId === account.userId || friends.areFriends(account.userId, userId) || shares
}

/** The requested nights, or none if the user may not read them. */
export const readableNights = (call: Call) => {
  const { userId } = ownerOf(call)
  return mayRead(call, userId) ? call.server.nights.of(userId) : []
}

const endOf = ({ night, startTime }: Report) => startTime + 60 * night.summary.recordCount

/** If two monitors have recorded the same night, only the night of the requested kind counts. */
export function nightsForKind(call: Call): Report[] {
  const all = readableNights(call)
  if (!('deviceType' in call.fields)) return all
  const isAsked = ({ night }: Report) => night.summary.source === Number(call.fields.deviceType)
  const asked = all.filter(isAsked)
  const isTwice = (report: Report) =>
    asked.some((other) => report.startTime < endOf(other) && other.startTime < endOf(report))
  return all.filter((report) => isAsked(report) || !isTwice(report))
}
