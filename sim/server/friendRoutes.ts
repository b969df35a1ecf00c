import { Refused } from '../faults'
import type { Call, Routes } from './server'

/** Somebody else in the same region. */
function person({ fields, region, world }: Call) {
  const account = world.server.accounts.named(fields.username, region)
  if (!account) throw new Refused(1003)
  return account
}

export const friendRoutes: Routes = {
  'GET /pro/account/friend/list': ({ account, world }) => ({ friends: world.server.friends.of(account.userId) }),
  'POST /pro/account/friend/hasFriendRequest': ({ account, world }) =>
    world.server.friends.waiting(account.userId).some(({ seen }) => !seen),
  'POST /pro/account/friend/request/list'({ account, world }) {
    const { friends } = world.server
    const requests = friends.waiting(account.userId)
    for (const request of requests) request.seen = true
    return requests.map(({ from }) => friends.record(from))
  },
  'POST /pro/account/user/search': (call) => ({ userInfo: call.world.server.friends.record(person(call).userId) }),
  'POST /pro/account/friend/request/v2'(call) {
    const { account, world } = call
    const other = person(call)
    world.server.friends.ask(account.userId, other.userId)
    if (other.pushes.pushFriendFlag) world.server.push(other, 'friend')
  },
  'POST /pro/account/friend/agree': ({ account, fields, world }) =>
    world.server.friends.agree(account.userId, Number(fields.friendUserId)),
  'POST /pro/account/friend/del': ({ account, fields, world }) =>
    world.server.friends.part(account.userId, Number(fields.friendUserId)),
  'POST /pro/account/friend/remark': ({ account, fields, world }) =>
    world.server.friends.remark(account.userId, Number(fields.friendUserId), fields.remarkName),
}
