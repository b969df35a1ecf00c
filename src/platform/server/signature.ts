import { phone } from '../bridge/phone'

/** Milliseconds. An overlay blocks the screen until the signature is there. */
const TIMEOUT = 15_000

/** Only the phone can compute the signature that the server checks. */
export const signName = (username: string) => phone.askWithin(TIMEOUT, 'data/verify/login', { data: username })

/** Signs the code that the server requires before it sends a code to the user. */
export const signCode = (serverCode: string) =>
  phone.askWithin(TIMEOUT, 'data/verify/securityCode', { data: serverCode })

/** What the phone has computed for one request. */
export interface Signature {
  S_MNJZI: string
  S_QJXIQ: string
  /** Only for requests that make the server send a code to the user. */
  S_CTXOQ?: string
}

/** The same headers have other names in the requests of the sign-in. */
export function signingHeaders({ S_MNJZI, S_QJXIQ, S_CTXOQ }: Signature, isSignIn = false): Record<string, string> {
  return isSignIn
    ? { 'B-VATQD': S_MNJZI, 'V-AWAPH': S_QJXIQ, ...(S_CTXOQ && { 'P-NBEDL': S_CTXOQ }) }
    : { 'S-MNJZI': S_MNJZI, 'S-QJXIQ': S_QJXIQ, ...(S_CTXOQ && { 'S-CTXOQ': S_CTXOQ }) }
}
