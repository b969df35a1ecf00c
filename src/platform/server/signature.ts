import { phone } from '../bridge/phone'

/** Whoever waits for a signature waits under an overlay. */
const PATIENCE = 15_000

/** Only the phone can compute what the server checks. */
export const signName = (username: string) => phone.askWithin(PATIENCE, 'data/verify/login', { data: username })

/** The server gives out a code of its own before it sends one to the user. */
export const signCode = (serverCode: string) =>
  phone.askWithin(PATIENCE, 'data/verify/securityCode', { data: serverCode })

/** What the phone has computed for one request. */
export interface Signature {
  S_MNJZI: string
  S_QJXIQ: string
  /** Only where the server sends a code. */
  S_CTXOQ?: string
}

/** On the ways into an account the server knows the same headers by other names. */
export function signingHeaders({ S_MNJZI, S_QJXIQ, S_CTXOQ }: Signature, isWayIn = false): Record<string, string> {
  return isWayIn
    ? { 'B-VATQD': S_MNJZI, 'V-AWAPH': S_QJXIQ, ...(S_CTXOQ && { 'P-NBEDL': S_CTXOQ }) }
    : { 'S-MNJZI': S_MNJZI, 'S-QJXIQ': S_QJXIQ, ...(S_CTXOQ && { 'S-CTXOQ': S_CTXOQ }) }
}
