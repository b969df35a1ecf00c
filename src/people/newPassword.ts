import type { Result } from '../platform/result'
import { api, type Refusal } from '../platform/server/client'
import { readCookie } from '../platform/server/session'
import { getTypeWithUserAccount } from './accountName'
import { type Login, logIn, type Person } from './signIn'

/** Creates an account, which also logs in. */
export async function register(
  account: { username: string; password: string; code: string },
  person: Person,
): Promise<Result<Login, Refusal>> {
  const { username, password } = account
  const type = getTypeWithUserAccount(username)
  const answer = await api.register({ ...account, type, password2: password }, person.options())
  if (!answer.ok) return answer
  const { data: record, setCookie } = answer
  return { ok: true, data: { username, password, record, cookie: readCookie(setCookie), setCookie } }
}

/** Seconds. The user has waited for another answer before. */
const TRIAL_TIME = 15

/**
 * Use it when a request that sets a password has failed. The server may have carried it out all the same, now or at an
 * earlier try, if only the answer was lost. A log-in tells.
 */
export async function logInAnyway(
  failure: { ok: false } & Refusal,
  { username, password }: Pick<Login, 'username' | 'password'>,
  person: Person,
): Promise<Result<Login, Refusal>> {
  const login = await logIn(username, password, person, TRIAL_TIME)
  return login.ok ? login : failure
}
