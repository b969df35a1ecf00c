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

type Account = Pick<Login, 'username' | 'password'>

/**
 * For a form that sets a password. If an answer was lost, the server may have set it all the same, and refuses the next
 * try. Then a log-in tells, whose result is returned. Without such an earlier try, the refusal holds.
 */
export function passwordSetter(person: Person) {
  /** The accounts and passwords that the server may have. */
  const maybeSet = new Set<string>()

  return async <T>(
    { username, password }: Account,
    answer: Promise<Result<T, Refusal>>,
  ): Promise<Result<T | Login, Refusal>> => {
    const account = JSON.stringify([username, password])
    const reply = await answer
    if (reply.ok || !reply.isDecision) maybeSet.add(account)
    if (reply.ok || !maybeSet.has(account)) return reply
    const login = await logIn(username, password, person, TRIAL_TIME)
    return login.ok ? login : reply
  }
}
