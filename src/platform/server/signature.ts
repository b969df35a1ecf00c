import { phone } from '../bridge/phone'
import type { Failure, Result } from '../result'

type Signed = Result<Record<string, string>, Failure>

/** Whoever waits for a signature waits under an overlay. */
const PATIENCE = 15_000

/** Only the phone can compute what the server checks. */
export async function signName(username: string): Promise<Signed> {
  const answer = await phone.askWithin(PATIENCE, 'data/verify/login', { data: username })
  if (!answer.ok) return answer
  return { ok: true, data: { 'B-VATQD': answer.data.S_MNJZI, 'V-AWAPH': answer.data.S_QJXIQ } }
}

/** The server gives out a code of its own before it sends one to the user. */
export async function signCode(serverCode: string): Promise<Signed> {
  const answer = await phone.askWithin(PATIENCE, 'data/verify/securityCode', { data: serverCode })
  if (!answer.ok) return answer
  const { S_MNJZI, S_QJXIQ, S_CTXOQ } = answer.data
  return { ok: true, data: { 'B-VATQD': S_MNJZI, 'V-AWAPH': S_QJXIQ, 'P-NBEDL': S_CTXOQ } }
}
