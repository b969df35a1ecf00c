import { clearPassword, readPassword } from '../devices/store/password'
import { useRoot } from '../devices/store/root'
import type { Failure } from '../platform/result'
import { toast } from '../ui/components/toast'
import { replace } from '../ui/navigation'
import { loadAfterLogin } from './afterLogin'
import { bindPushMessages, findCountry, keepLogin, logIn } from './signIn'

/** Nobody waits longer than this before a splash screen; a login that succeeds later still opens the app. */
const STEP_PATIENCE = 15_000
const LOADING_PATIENCE = 30_000

async function savedAccount() {
  const { lastUser, userId } = useRoot().userAccount
  const password = await readPassword()
  if (lastUser && password && userId) return { lastUser, password }
  // A log-out leaves no user id. If the phone failed to clear the password then, it gets another try.
  if (password && !userId) clearPassword()
}

/** Logs in with the saved account. `reveal` shows the start board to the user as soon as that fails or drags on. */
export async function autoLogin(reveal: () => void) {
  const within = async <T>(milliseconds: number, work: Promise<T>) => {
    const timer = setTimeout(reveal, milliseconds)
    const answer = await work
    clearTimeout(timer)
    return answer
  }
  const giveUp = ({ message }: Failure) => {
    reveal()
    toast(message)
  }

  const account = await savedAccount()
  if (!account) return reveal()
  const { sid } = useRoot().cookie
  const country = await within(STEP_PATIENCE, findCountry(account.lastUser))
  if (!country.ok) return giveUp(country)
  const login = await within(STEP_PATIENCE, logIn(account.lastUser, account.password))
  // Whoever logged in by hand meanwhile stays.
  if (useRoot().cookie.sid !== sid) return
  if (!login.ok) return giveUp(login)
  keepLogin(login.data)
  await within(LOADING_PATIENCE, loadAfterLogin())
  bindPushMessages()
  await replace('/index', { fromWhere: 'login' })
}
