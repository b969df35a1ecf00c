import { t } from '../i18n'
import { launch } from '../platform/launch'
import type { Failure, Result } from '../platform/result'
import { api, type Refusal, type RequestOptions } from '../platform/server/client'
import { storeCountry } from '../platform/server/hosts'
import type { LoginRecord, ServerUser } from '../platform/server/records'
import { cookieText, forThisLogin } from '../platform/server/session'
import { DataManager } from '../platform/storage/dataManager'
import { local } from '../platform/storage/local'
import type { LoginCookie, UserRecord } from '../store/records'
import { useRoot } from '../store/root'
import { nothingKnown } from '../store/state'
import { ACCOUNT_EMAIL_REGEX, getTypeWithUserAccount } from './accountName'
import { forgetUser } from './forgetUser'
import { noteLogIn } from './formerUser'

/** A successful log-in, with the data that was used for it. */
export interface Login {
  /** The login name as sent. */
  username: string
  password: string
  record: LoginRecord
  cookie: LoginCookie
  /** The server's Set-Cookie header. */
  setCookie?: string
}

/**
 * The person who logs in: the phone's user or a partner. It decides about the headers and the server of the requests.
 */
export interface Person {
  options(): RequestOptions
  /** Cancels all other running log-ins. */
  cancelOthers?(): void
  /** The account name that the form suggests. */
  lastName?(): string
  /** Sets the account's country. All later requests go to the server of its region. */
  setCountry(countryCode: string): void
  /** For an account whose country isn't known, and for a new one. */
  resetCountry(): void
  /** The reason why this person can't use the account, as a text for the user. */
  objectionTo?(typed: string): string | undefined
}

/** Passes on an answer only while the log-in is still wanted. */
export type WhileWanted = NonNullable<RequestOptions['whileWanted']>

/** Decides about the server. `isKnown`: it is the account's country, not the phone's. */
export function chooseCountry(countryCode: string | undefined, isKnown: boolean) {
  // Keep `undefined` here: an empty country would select another device server.
  storeCountry(countryCode, isKnown)
  useRoot().header['S-countryCode'] = countryCode ?? ''
}

/** By default the answers are wanted until another log-in or a log-out. */
const untilNextLogin: WhileWanted = (answer) => forThisLogin(() => answer)

export const phoneUser = (whileWanted = untilNextLogin): Person => ({
  options: () => ({ whileWanted }),
  cancelOthers() {
    useRoot().logins += 1
  },
  /** Without the prefix, which is only for the server. */
  lastName() {
    const { lastUser } = useRoot().userAccount
    return ACCOUNT_EMAIL_REGEX.test(lastUser) ? lastUser : (lastUser.split(' ')[1] ?? '')
  },
  setCountry: (countryCode) => chooseCountry(countryCode, true),
  resetCountry: () => chooseCountry(launch.countryCode, false),
})

/** Finds the country of the account. If the server doesn't know it, the person's own country is used. */
export async function setCountryOf(username: string, person: Person): Promise<Result<undefined, Failure>> {
  const answer = await api.countryCode({ username, type: getTypeWithUserAccount(username) }, person.options())
  if (!answer.ok) return answer
  if (answer.data.countryCode) person.setCountry(answer.data.countryCode)
  else person.resetCountry()
  return { ok: true, data: undefined }
}

/** An answer without a `sid` is valid only for the user who is logged in already. */
function isComplete({ sid, user }: LoginRecord) {
  const { cookie, user: known } = useRoot()
  return Boolean(sid || (cookie.sid && user.userId === known.userId))
}

export async function logIn(
  username: string,
  password: string,
  person: Person,
  timeout?: number,
): Promise<Result<Login, Refusal>> {
  const answer = await api.login({ username, password }, { ...person.options(), timeout })
  if (!answer.ok) return answer
  const { data: record, setCookie } = answer
  if (!isComplete(record)) return { ok: false, status: 0, message: t('actionIs_fail') }
  return { ok: true, data: { username, password, record, cookie: { sid: record.sid }, setCookie } }
}

/** The fields of a user that the app stores. */
function kept({ userId, nickname, email, mobile, gender, birthday, avatar, height, weight }: ServerUser): UserRecord {
  return { userId, nickname, email, mobile, gender, birthday, avatar, height, weight }
}

/** Stores what the requests of the signed-in user need. */
export function keepCookie({ cookie, setCookie }: Login) {
  noteLogIn()
  if (cookie.sid) {
    local.set('cookieStr', cookieText(cookie))
    useRoot().UPDATE_COOKIE(cookie)
  }
  if (setCookie) local.set('androidCookie', setCookie)
}

/** Stores a successful log-in on this phone. */
export function keepLogin(login: Login) {
  const { username, password, record } = login
  const store = useRoot()
  const user = kept(record.user)
  const { userId } = user
  store.logins += 1
  store.known = nothingKnown
  if (store.user.userId !== userId) forgetUser()
  keepCookie(login)
  store.UPDATE_USER_ACCOUNT({ lastUser: username, password, userId })
  DataManager.setUserId(userId)
  Object.assign(store.user, user)
  Object.assign(store.userExt, record.userExt, { userId })
  store.header['S-userId'] = userId
}
