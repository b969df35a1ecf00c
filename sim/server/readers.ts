import { Refused } from '../faults'
import type { Account } from './accounts'
import type { Call } from './server'

/** Whose reports the request wants. Who has the address of a shared report may read it. */
export function ownerOf({ fields, region, server }: Call): Account {
  const owner = server.accounts.list.find(
    (account) => account.userId === Number(fields.userId) && account.region === region,
  )
  if (!owner) throw new Refused(1003)
  return owner
}

/** Friends read each other's reports, and so does who sleeps on the other side of the bed, if its user shares. */
function mayRead({ account, server }: Call, userId: number): boolean {
  const { devices, friends } = server
  const beds = devices.of(account.userId).flatMap(({ deviceId }) => devices.holdings(deviceId))
  const shares = beds.some((held) => held.userId === userId && held.dataShareFlag === 0)
  return userId === account.userId || friends.areFriends(account.userId, userId) || shares
}

/** The nights that the login may read; of others it sees none. */
export const readableNights = (call: Call) => {
  const { userId } = ownerOf(call)
  return mayRead(call, userId) ? call.server.nights.of(userId) : []
}
