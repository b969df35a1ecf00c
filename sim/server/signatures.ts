import { Refused } from '../faults'
import { sha256 } from '../sha256'
import type { Call } from './server'

const SECONDS = 300

/** The phone signs the name that it sends; each signing header has two spellings. */
export function checkSignature({ clock, header }: Call, signed: string) {
  const time = header['b-vatqd'] ?? header['s-mnjzi']
  const signature = header['v-awaph'] ?? header['s-qjxiq']
  const age = clock.now() / 1000 - Number(time)
  if (signature !== sha256(`${signed}|${time}`) || age > SECONDS) throw new Refused(1005, 'signature')
}

/** Before a code is sent, the phone signs a code of the server's own. */
export function checkServerCode(call: Call) {
  const serverCode = call.header['p-nbedl'] ?? call.header['s-ctxoq'] ?? ''
  if (!call.server.codes.use(serverCode)) throw new Refused(1005, 'server code')
  checkSignature(call, serverCode)
}
