/*
 * Handles registration, login, password reset and the adding of a second login name. A route
 * returns its data or throws `Refused`, whose code becomes the status of the answer, so the order
 * of the checks decides which code the phone sees. Codes by letter take two steps: one route sends
 * the code, and a later one checks it before it changes the account. Only the two bind routes need
 * a login, and they read the signature from the headers in `withinAccount`.
 */
import { Refused } from '../faults'
import { userRecord } from './accounts'
import type { Call, Routes } from './server'
import { checkServerCode, checkSignature, withinAccount } from './signatures'

/**
 * Either +86, a space and eleven digits that start with 1, or an e-mail address with a dot after
 * the @. "+86 13800001111" fits, but "13800001111" and "anna@example" don't.
 */
const NAME = /^(\+86 1\d{10}|[^\s@]+@[^\s@]+\.[^\s@]+)$/

/** The account with this login name, in the region of the request. */
function known({ fields, region, server }: Call) {
  const account = server.accounts.named(fields.username, region)
  if (!account) throw new Refused(1003)
  return account
}

/** A valid login name that is not in use in any region. */
function newName({ fields, server }: Call): string {
  if (!NAME.test(fields.username)) throw new Refused(1005, 'username')
  if (server.accounts.named(fields.username)) throw new Refused(2030)
  return fields.username
}

/**
 * Without `signed`, the header names from before the login apply. The server code is used up
 * before `send` can refuse.
 */
function sendCode(call: Call, to: string, signed?: typeof withinAccount) {
  checkServerCode(call, signed)
  call.server.codes.send(to, call.header['accept-language'])
}

/**
 * Routes ignore the result: a wrong or expired code stops them with an exception.
 */
const checkCode = ({ fields, server }: Call) => server.codes.check(fields.username, fields.code)

export const signInRoutes: Routes = {
  'POST /pro/account/countrycode': {
    open: true,
    work(call) {
      checkSignature(call, call.fields.username)
      // The search covers both regions. An unknown name gives an empty country, not a refusal.
      return { countryCode: call.server.accounts.named(call.fields.username)?.country ?? '' }
    },
  },
  'POST /pro/account/login': {
    open: true,
    work(call) {
      checkSignature(call, call.fields.username)
      const account = known(call)
      if (account.password !== call.fields.password) throw new Refused(1002)
      const sid = call.server.accounts.logIn(account, call)
      return { sid, user: userRecord(account), userExt: account.userExt }
    },
  },
  'POST /pro/account/user/exist': {
    open: true,
    work: ({ fields, region, server }) => ({ exist: !!server.accounts.named(fields.username, region) }),
  },
  'POST /pro/account/servercode': {
    open: true,
    work: ({ server }) => ({ servercode: server.codes.give() }),
  },
  'POST /pro/account/user/code/check': { open: true, work: checkCode },

  'POST /pro/account/pwd/forget/setp1': {
    open: true,
    work(call) {
      // Called just for its refusal: an unknown name gets 1003 before a server code is used up.
      known(call)
      sendCode(call, call.fields.username)
    },
  },
  'POST /pro/account/pwd/forget/setp2': {
    open: true,
    work(call) {
      const account = known(call)
      checkCode(call)
      account.password = call.fields.password
      call.server.accounts.logOut(account)
    },
  },

  'POST /pro/account/register/code': { open: true, work: (call) => sendCode(call, newName(call)) },
  'POST /pro/account/register/registerWithCode': {
    open: true,
    work(call) {
      const { fields, region, header, server } = call
      checkSignature(call, fields.username)
      const name = newName(call)
      checkCode(call)
      if (fields.password !== fields.password2) throw new Refused(1005, 'password2')
      // An empty header also falls back to the region.
      const country = header['s-countrycode'] || region
      const account = server.accounts.add({ names: [name], password: fields.password, region, country })
      server.accounts.logIn(account, call)
      return { user: userRecord(account) }
    },
  },

  'POST /pro/account/user/bind/step1': (call) => sendCode(call, newName(call), withinAccount),
  'POST /pro/account/user/bind/step2'(call) {
    checkSignature(call, call.fields.username, withinAccount)
    checkCode(call)
    // The name is checked again, as somebody may have taken it since step 1.
    call.server.accounts.addName(call.account, newName(call))
  },
}
