/*
 * Serves the account requests: looking up a country, logging in, removing an account and some
 * simple replies. The first two check a signature over the user name before they look for the
 * account, so a bad signature gives 1005 even for an unknown name.
 */
import { Refused } from '../faults'
import { sha256 } from '../sha256'
import type { Account } from './accounts'
import type { Call, Routes } from './server'
import { say } from './texts'

const SIGNATURE_LIFE = 300

/** The phone signs the name that it sends; each signing header has two spellings. */
function checkSignature({ header, world }: Call, signed: string) {
  const time = header['B-VATQD'] ?? header['S-MNJZI']
  const signature = header['V-AWAPH'] ?? header['S-QJXIQ']
  const age = world.clock.now() / 1000 - Number(time)
  // The hashed text must have the same form as in `sign` of the phone's `web.ts`, the name, a bar
  // and the seconds. A signature stamped 1000 is accepted up to second 1300 and refused after it.
  if (signature !== sha256(`${signed}|${time}`) || age > SIGNATURE_LIFE) throw new Refused(1005, 'signature')
}

export function loginRecord({ userId, names, user, userExt }: Account, sid: string) {
  const email = names.find((name) => name.includes('@')) ?? ''
  const mobile = names.find((name) => !name.includes('@')) ?? ''
  return { sid, user: { userId, email, mobile, ...user }, userExt }
}

export const accountRoutes: Routes = {
  'POST /pro/account/countrycode': {
    open: true,
    work(call) {
      checkSignature(call, call.fields.username)
      // Searches without a region, so accounts of both regions are found, unlike at login.
      return { countryCode: call.world.server.accounts.named(call.fields.username)?.country ?? '' }
    },
  },
  'POST /pro/account/login': {
    open: true,
    work(call) {
      const { username, password } = call.fields
      checkSignature(call, username)
      const { accounts } = call.world.server
      const account = accounts.named(username, call.region)
      // An account that exists only in the other region also ends here, with 1003.
      if (!account) throw new Refused(1003, say(call, 'unknownAccount'))
      if (account.password !== password) throw new Refused(1002, say(call, 'wrongPassword'))
      const sid = accounts.logIn(account)
      call.reply['Set-Cookie'] = `sid=${sid}; remember=R${sid}; Path=/`
      return loginRecord(account, sid)
    },
  },
  'POST /pro/account/third/cancelAccount': ({ account, world }) => world.server.accounts.remove(account),
  'POST /pro/account/sleep/remind': ({ account }) => ({ remind: account.remind }),
  'POST /pro/account/friend/hasFriendRequest': () => false,
  'GET /pro/account/friend/list': () => ({ friends: [] }),
}
