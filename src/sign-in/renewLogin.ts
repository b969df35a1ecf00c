import { readPassword } from '../devices/store/password'
import { bindPushMessages } from '../devices/store/pushMessages'
import { useRoot } from '../devices/store/root'
import { endLogin } from '../people/forgetUser'
import { findCountry, keepCookie, logIn, phoneUser } from '../people/signIn'
import { api } from '../platform/server/client'
import { mayBeOver } from '../platform/server/renewal'
import { cookieText, forThisLogin } from '../platform/server/session'
import { toast } from '../ui/components/toast'
import { replace } from '../ui/navigation'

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
  const country = known ? await findCountry(lastUser, phoneUser()) : undefined
  return country?.ok ? logIn(lastUser, known, phoneUser()) : undefined
}

/** The password was changed on another phone. */
function leave(message: string) {
  endLogin(useRoot().userAccount.lastUser)
  toast(message)
  replace('/start', { from: 'login' })
}

/**
 * Call it when the server has refused a request. If it has ended the login, this logs in again with the saved account,
 * and resolves with true.
 */
export async function renewLogin(): Promise<boolean> {
  const login = (await forThisLogin(isOver)) ? await logInAgain() : undefined
  if (login?.ok) {
    keepCookie(login.data)
    bindPushMessages()
  } else if (login?.isDecision && !useRoot().isPasswordChanging) leave(login.message)
  return Boolean(login?.ok)
}
