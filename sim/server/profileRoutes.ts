/*
 * Answers the requests that change an account: password, profile, picture, units, sleep reminder
 * and push flags. The handlers write straight into the account object of the call, so the next
 * request sees the change at once. Most numbers go through takeNumbers, which leaves fields that
 * were not sent as they are.
 */
import { Refused } from '../faults'
import { type Account, userRecord } from './accounts'
import { type Picture, pictureAddress } from './files'
import type { Call, Routes } from './server'

/** Copies those of the named fields that the request has, as numbers. */
function takeNumbers(record: object, { given }: Call, ...names: string[]) {
  // The test is for presence, not for content: an empty text counts as sent and is stored as 0.
  for (const name of names) if (name in given) Object.assign(record, { [name]: Number(given[name]) })
}

function editUser(user: Account['user'], call: Call) {
  // The default only replaces a missing nickname, so an empty one is stored. An empty birthday is
  // ignored.
  const { nickname = user.nickname, birthday } = call.given
  user.nickname = nickname
  // It is always stored with a time.
  if (birthday) user.birthday = `${birthday.slice(0, 10)} 00:00:00`
  takeNumbers(user, call, 'gender', 'height', 'weight')
}

export const profileRoutes: Routes = {
  'GET /pro/account/pwd/reset'({ account, fields, server }) {
    // The old password is checked first, so a wrong one gives 1002 even if the two new ones differ
    // as well. Nothing changes until both checks have passed.
    const { password, newPassword, newPassword2 } = fields
    if (password !== account.password) throw new Refused(1002)
    if (newPassword !== newPassword2) throw new Refused(1005, 'newPassword2')
    server.accounts.changePassword(account, newPassword)
  },
  'POST /pro/account/third/cancelAccount': ({ account, server }) => server.forget(account),
  'POST /pro/account/user/edit'(call) {
    // The edit has to come before userRecord, so that the answer has the new values.
    editUser(call.account.user, call)
    return userRecord(call.account)
  },
  'POST /pro/account/user/ext/edit': (call) =>
    takeNumbers(call.account.userExt, call, 'weightType', 'heightType', 'temperatureType'),
  // The server spells it like this.
  'POST /pro/account/user/avator'({ account, clock, fields }) {
    // Each upload needs a new address. Otherwise the browser shows the old picture from its cache.
    account.user.avatar = `${pictureAddress(fields.picture as Picture)}?${clock.now()}`
    return { filePath: account.user.avatar }
  },

  'POST /pro/account/sleep/remind': ({ account }) => ({ remind: account.remind }),
  'POST /pro/account/sleep/remind/replace'(call) {
    takeNumbers(call.account.remind, call, 'flag', 'hour', 'minute')
    call.account.remind.weekday = call.fields.weekday
  },
  'POST /pro/account/sleep/remind/queryPushFlag': ({ account }) => ({ userId: account.userId, ...account.pushes }),
  'POST /pro/account/sleep/remind/changePushFlag': (call) => takeNumbers(call.account.pushes, call, 'pushFlag'),
  'POST /pro/account/sleep/remind/updatePushFriendFlag': (call) =>
    takeNumbers(call.account.pushes, call, 'pushFriendFlag'),
}
