/*
 * Answers the requests about friends. Users are found by name through `person`, while later steps
 * name them by id, which arrives as text and is made a number. The friendships and requests
 * themselves are kept by `server.friends`.
 */
import { Refused } from '../faults'
import type { Call, Routes } from './server'

/** The user with this name. Users find only those of their own region. */
function person({ fields, region, server }: Call) {
  // The region is part of the search, so a name from another region is refused with 1003, just
  // like an unknown one.
  const account = server.accounts.named(fields.username, region)
  if (!account) throw new Refused(1003)
  return account
}

export const friendRoutes: Routes = {
  'GET /pro/account/friend/list': ({ account, server }) => ({ friends: server.friends.of(account.userId) }),
  'POST /pro/account/friend/hasFriendRequest': ({ account, server }) =>
    server.friends.waiting(account.userId).some(({ seen }) => !seen),
  'POST /pro/account/friend/request/list'({ account, server }) {
    const { friends } = server
    const requests = friends.waiting(account.userId)
    // These are the stored requests, so marking them makes `hasFriendRequest` answer false until a
    // new one arrives. They stay in the list until the user agrees.
    for (const request of requests) request.seen = true
    return requests.map(({ from }) => friends.record(from))
  },
  'POST /pro/account/user/search': (call) => ({ userInfo: call.server.friends.record(person(call).userId) }),
  'POST /pro/account/friend/request/v2': (call) => call.server.askFriend(call.account, person(call)),
  'POST /pro/account/friend/agree': ({ account, fields, server }) =>
    server.friends.agree(account.userId, Number(fields.friendUserId)),
  'POST /pro/account/friend/del': ({ account, fields, server }) =>
    server.friends.part(account.userId, Number(fields.friendUserId)),
  'POST /pro/account/friend/remark': ({ account, fields, server }) =>
    server.friends.remark(account.userId, Number(fields.friendUserId), fields.remarkName),
}
