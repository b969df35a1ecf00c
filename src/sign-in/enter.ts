import { t } from '../i18n'
import { keepLogin, type Login } from '../people/signIn'
import { forThisLogin } from '../platform/server/session'
import { toast } from '../ui/components/toast'
import { wait } from '../ui/lifetime'
import { replace } from '../ui/navigation'
import { loadAfterLogin } from './afterLogin'
import { bindPushMessages } from './pushMessages'
import { openProfile } from './useProfileStep'

/**
 * After this time the form can be used again, in milliseconds. The next screen still opens when everything is loaded.
 */
const LOADING_TIME = 15_000
const LOG_IN_TIME = 30_000

/** Stores the login on this phone, and opens the next screen with the user's data. Returns whether it was in time. */
function openAccount(login: Login, time: number, open: () => Promise<unknown>) {
  keepLogin(login)
  bindPushMessages()
  const opened = forThisLogin(loadAfterLogin).then(open)
  return forThisLogin(() => Promise.race([opened.then(() => true), wait(time).then(() => false)]))
}

export const enterApp = (login: Login) =>
  openAccount(login, LOG_IN_TIME, () => replace('/index', { fromWhere: 'login' }))

/** After a password reset. */
export const enterWithNewPassword = (login: Login) => openAccount(login, LOADING_TIME, () => replace('/index'))

/** After a sign-up. */
export async function startProfile(login: Login) {
  const isInTime = await openAccount(login, LOADING_TIME, () => openProfile(login))
  if (!isInTime) toast(t('login_fail'))
}
