import { clearLocalDeviceList } from '../devices/bound/deviceList'
import { emptyUser, emptyUserExt, type LoginCookie, type UserRecord } from '../devices/store/records'
import { nothingKnown, useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { ACCOUNT_EMAIL_REGEX, getTypeWithUserAccount } from '../people/accountName'
import { phone } from '../platform/bridge/phone'
import type { Failure, Result } from '../platform/result'
import { api, type RequestOptions } from '../platform/server/client'
import type { LoginRecord, ServerUser } from '../platform/server/records'
import { cookieText, readCookie } from '../platform/server/session'
import { DataManager } from '../platform/storage/dataManager'
import { local } from '../platform/storage/local'

/** An accepted login, and how it was reached. */
export interface Login {
  /** The login name as sent. */
  username: string
  password: string
  record: LoginRecord
  cookie: LoginCookie
  /** The server's own header line. */
  setCookie?: string
}

/** For whom an account is opened: it decides what the requests on the way there say, and where they go. */
export interface Person {
  options(): RequestOptions
  /** Whoever else is on the way into the phone's own app ends here. */
  outrunOthers?(): void
  /** What the form offers as their account. */
  lastName?(): string
  /** An account lives in one region; every later request of this person goes there. */
  liveIn(countryCode: string): void
  /** What speaks against this person using the account, in the words for the user. */
  objectTo?(typed: string): string | undefined
}

/** Lets the answers through while somebody still wants in this way. */
export type Hear = NonNullable<RequestOptions['hear']>

export const phoneUser = (hear: Hear): Person => ({
  options: () => ({ hear }),
  outrunOthers() {
    useRoot().logins += 1
  },
  /** Without the prefix that was only added for the server. */
  lastName() {
    const { lastUser } = useRoot().userAccount
    return ACCOUNT_EMAIL_REGEX.test(lastUser) ? lastUser : (lastUser.split(' ')[1] ?? '')
  },
  liveIn(countryCode) {
    const store = useRoot()
    store.UPDATE_COUNTRYCODE({ isNeedUpdateCountryCode: false, countryCode })
    store.UPDATE_HEADER({ 'S-countryCode': countryCode })
  },
})

/** Asks in which region the account lives. An account that the server doesn't know is looked for where the person is. */
export async function findCountry(username: string, person: Person): Promise<Result<undefined, Failure>> {
  const answer = await api.countryCode({ username, type: getTypeWithUserAccount(username) }, person.options())
  if (!answer.ok) return answer
  if (answer.data.countryCode) person.liveIn(answer.data.countryCode)
  return { ok: true, data: undefined }
}

/** A reply without a login of its own may only speak of the user who is there already. */
const isComplete = ({ sid, user }: LoginRecord) => Boolean(sid) || user.userId === useRoot().user.userId

export async function logIn(username: string, password: string, person: Person): Promise<Result<Login, Failure>> {
  const answer = await api.login({ username, password }, person.options())
  if (!answer.ok) return answer
  const { data: record, setCookie } = answer
  if (!isComplete(record)) return { ok: false, status: 0, message: t('actionIs_fail') }
  return { ok: true, data: { username, password, record, cookie: { sid: record.sid }, setCookie } }
}

/** A new account is logged in at once. */
export async function register(
  account: { username: string; password: string; code: string },
  person: Person,
): Promise<Result<Login, Failure>> {
  const { username, password } = account
  const type = getTypeWithUserAccount(username)
  const answer = await api.register({ ...account, type, password2: password }, person.options())
  if (!answer.ok) return answer
  const { data: record, setCookie } = answer
  return { ok: true, data: { username, password, record, cookie: readCookie(setCookie), setCookie } }
}

/** The server may tell more of a user than the app keeps. */
function kept({ userId, nickname, email, mobile, gender, birthday, avatar, height, weight }: ServerUser): UserRecord {
  return { userId, nickname, email, mobile, gender, birthday, avatar, height, weight }
}

/** Nothing of the former user may stay on the new one. */
function forgetFormerUser(userId: string) {
  const store = useRoot()
  if (store.user.userId === userId) return
  store.UPDATE_USER(emptyUser)
  store.UPDATE_USER_EXT(emptyUserExt)
  store.UPDATE_COOKIE(null)
  store.ADD_FRIEND_LIST([])
  store.SLEEPPUSH({ pushFlag: 1 })
  store.FRIENDPUSH({ pushFriendFlag: 1 })
  clearLocalDeviceList()
}

/** Stores an accepted login as the phone's own. */
export function keepLogin({ username, password, record, cookie, setCookie }: Login) {
  const store = useRoot()
  const user = kept(record.user)
  const { userId } = user
  store.logins += 1
  store.known = nothingKnown
  forgetFormerUser(userId)
  if (cookie.sid) {
    local.set('cookieStr', cookieText(cookie))
    store.UPDATE_COOKIE(cookie)
  }
  store.UPDATE_USER_ACCOUNT({ lastUser: username, password, userId })
  DataManager.setUserId(userId)
  if (setCookie) local.set('androidCookie', setCookie)
  store.UPDATE_USER(user)
  store.UPDATE_USER_EXT({ ...record.userExt, userId })
  store.UPDATE_HEADER({ 'S-userId': userId })
}

/** Push messages of the signed-in user reach this phone from now on. */
export function bindPushMessages() {
  const { user, cookie } = useRoot()
  return phone.ask('push/setAlias', { userId: user.userId, sid: cookie.sid ?? '' })
}
