import { getTypeWithUserAccount } from '../people/accountName'
import { closeUntilLogIn } from '../people/forgetUser'
import { noteRefusal } from '../people/formerUser'
import { keepCookie, logIn, phoneUser, setCountryOf } from '../people/signIn'
import { api } from '../platform/server/client'
import { mayBeOver } from '../platform/server/renewal'
import { cookieText, forThisLogin } from '../platform/server/session'
import { readPassword } from '../store/password'
import { useRoot } from '../store/root'
import { toast } from '../ui/components/toast'
import { replace } from '../ui/navigation'
import { bindPushMessages } from './pushMessages'

/** Milliseconds until a refused password is tried again. */
const PAUSE = 5 * 60_000

/** When the server has last refused the saved password, in milliseconds, and the log-in during which it did. */
let refusal = { login: -1, at: 0 }

const wasRefused = () => refusal.login === useRoot().logins

/** Whether the server refuses this login. Asks for something that every user may know. */
async function isOver() {
  const { cookie, user } = useRoot()
  const answer = await api.newFriendRequest(undefined, { as: { cookie: cookieText(cookie), userId: user.userId } })
  return !answer.ok && mayBeOver(answer)
}

/** `undefined` without a password, when the user came by a push message, and without network. */
async function logInAgain() {
  const { lastUser, password } = useRoot().userAccount
  const known = password || (await forThisLogin(readPassword))
  const country = known ? await setCountryOf(lastUser, phoneUser()) : undefined
  return country?.ok ? logIn(lastUser, known, phoneUser()) : undefined
}

/** While a server is being repaired, it may refuse everything. */
async function isServerWorking() {
  const username = useRoot().userAccount.lastUser
  const answer = await api.userExists({ username, type: getTypeWithUserAccount(username) }, phoneUser().options())
  return answer.ok
}

/**
 * The password was probably changed on another phone. No number says so for certain, and the user may be asleep beside
 * a running night. So the app leaves their screens only if the server refuses the password again after a while, but
 * answers other requests.
 */
async function leaveIfSure(message: string) {
  const isSecondTime = wasRefused()
  refusal = { login: useRoot().logins, at: Date.now() }
  noteRefusal()
  if (!isSecondTime || !(await isServerWorking())) return
  closeUntilLogIn()
  toast(message)
  replace('/start', { from: 'login' })
}

/**
 * Call it when the server has refused a request. If it has ended the login, this logs in again with the saved account,
 * and resolves with true.
 */
export async function renewLogin(): Promise<boolean> {
  const isTooEarly = wasRefused() && Date.now() - refusal.at < PAUSE
  const login = !isTooEarly && (await forThisLogin(isOver)) ? await logInAgain() : undefined
  if (login?.ok) {
    refusal.login = -1
    keepCookie(login.data)
    bindPushMessages()
  } else if (login?.isDecision && mayBeOver(login) && !useRoot().isPasswordChanging) await leaveIfSure(login.message)
  return Boolean(login?.ok)
}
