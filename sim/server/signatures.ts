import { Refused } from '../faults'
import { sha256 } from '../sha256'
import type { Call } from './server'

const MAX_AGE = 300

/** The headers with the phone's signature. Before the login they have other names than `withinAccount`. */
const beforeLogin = { time: 'b-vatqd', signature: 'v-awaph', code: 'p-nbedl' }
export const withinAccount = { time: 's-mnjzi', signature: 's-qjxiq', code: 's-ctxoq' }

/** Refuses a request whose signature of `signed` is wrong or too old. */
export function checkSignature({ clock, header }: Call, signed: string, names = beforeLogin) {
  const time = header[names.time]
  const age = clock.now() / 1000 - Number(time)
  if (header[names.signature] !== sha256(`${signed}|${time}`) || age > MAX_AGE) throw new Refused(1005, 'signature')
}

/** A request for a verification code needs a signed server code. */
export function checkServerCode(call: Call, names = beforeLogin) {
  const serverCode = call.header[names.code] ?? ''
  if (!call.server.codes.use(serverCode)) throw new Refused(1005, 'server code')
  checkSignature(call, serverCode, names)
}
