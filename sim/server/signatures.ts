import { Refused } from '../faults'
import { sha256 } from '../sha256'
import type { Call } from './server'

const SECONDS = 300

/** What the phone has signed with travels in headers. Those on the way into an account have other names. */
const way = { time: 'b-vatqd', signature: 'v-awaph', code: 'p-nbedl' }
export const withinAccount = { time: 's-mnjzi', signature: 's-qjxiq', code: 's-ctxoq' }

/** The phone signs the name that it sends. */
export function checkSignature({ clock, header }: Call, signed: string, names = way) {
  const time = header[names.time]
  const age = clock.now() / 1000 - Number(time)
  if (header[names.signature] !== sha256(`${signed}|${time}`) || age > SECONDS) throw new Refused(1005, 'signature')
}

/** Before a code is sent, the phone signs a code of the server's own. */
export function checkServerCode(call: Call, names = way) {
  const serverCode = call.header[names.code] ?? ''
  if (!call.server.codes.use(serverCode)) throw new Refused(1005, 'server code')
  checkSignature(call, serverCode, names)
}
