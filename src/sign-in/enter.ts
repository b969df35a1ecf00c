import { bindPushMessages } from '../devices/store/pushMessages'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { keepLogin, type Login } from '../people/signIn'
import { forThisLogin } from '../platform/server/session'
import { loading } from '../ui/components/loading'
import { toast } from '../ui/components/toast'
import { go, replace } from '../ui/navigation'
import { loadAfterLogin } from './afterLogin'

/** The loading layer closes after this time, in milliseconds. The next screen opens when everything is loaded. */
const LOADING_TIME = 15_000
const LOG_IN_TIME = 30_000

/** Stores the login on this phone, and loads the user's data. */
async function openAccount(login: Login, time: number, late?: () => void) {
  keepLogin(login)
  bindPushMessages()
  const store = useRoot()
  const { logins } = store
  const timer = setTimeout(() => {
    if (store.logins !== logins) return
    loading.close()
    late?.()
  }, time)
  await forThisLogin(loadAfterLogin)
  clearTimeout(timer)
}

export async function enterApp(login: Login) {
  await openAccount(login, LOG_IN_TIME)
  await replace('/index', { fromWhere: 'login' })
}

/** After a password reset. Without `fromWhere` the home page doesn't treat this as a log-in. */
export async function enterWithNewPassword(login: Login) {
  await openAccount(login, LOADING_TIME)
  await replace('/index')
}

/** After a sign-up. */
export async function startProfile(login: Login) {
  await openAccount(login, LOADING_TIME, () => toast(t('login_fail')))
  await go('/userinfo')
}
