import { closeUntilLogIn } from '../people/forgetUser'
import { keepLogin, logIn, phoneUser, setCountryOf } from '../people/signIn'
import { forThisLogin } from '../platform/server/session'
import { clearPassword, readPassword } from '../store/password'
import { useRoot } from '../store/root'
import { replace } from '../ui/navigation'
import { loadAfterLogin, prepareTabs } from './afterLogin'
import { bindPushMessages } from './pushMessages'

/** After this time the start board is shown, in milliseconds. A log-in that succeeds later still opens the app. */
const STEP_TIME = 15_000
const LOADING_TIME = 30_000

async function savedAccount() {
  const { lastUser, userId } = useRoot().userAccount
  const password = await readPassword()
  if (lastUser && password && userId) return { lastUser, password }
  // A log-out leaves no user id. If the phone failed to clear the password then, it gets another try.
  if (password && !userId) clearPassword()
}

/**
 * Logs in with the saved account, unless the user logs in by hand meanwhile. Calls `reveal` to show the start board
 * when it fails or takes too long.
 */
export async function autoLogin(reveal: (problem?: string) => void) {
  const person = phoneUser()
  const within = async <T>(milliseconds: number, work: Promise<T>) => {
    const timer = setTimeout(() => reveal(), milliseconds)
    const answer = await work
    clearTimeout(timer)
    return answer
  }

  const account = await savedAccount()
  if (!account) return reveal()
  prepareTabs()
  const country = await within(STEP_TIME, setCountryOf(account.lastUser, person))
  if (!country.ok) return reveal(country.message)
  const login = await within(STEP_TIME, logIn(account.lastUser, account.password, person))
  if (!login.ok) {
    // The password may have been changed on another phone. A link must not open this user's screens then.
    if (login.isDecision) closeUntilLogIn()
    return reveal(login.message)
  }
  keepLogin(login.data)
  await within(LOADING_TIME, forThisLogin(loadAfterLogin))
  bindPushMessages()
  await replace('/index', { fromWhere: 'login' })
}
