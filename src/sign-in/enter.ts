import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { forThisLogin } from '../platform/server/session'
import { loading } from '../ui/components/loading'
import { toast } from '../ui/components/toast'
import { go, replace } from '../ui/navigation'
import { loadAfterLogin } from './afterLogin'
import { bindPushMessages, keepLogin, type Login } from './signIn'

/** The overlay goes after this; a loading that takes longer still opens what comes next. */
const PATIENCE = 15_000
const LOG_IN_PATIENCE = 30_000

/** The login becomes the phone's own, and all of its user is loaded. */
async function takeOver(login: Login, patience: number, late?: () => void) {
  keepLogin(login)
  bindPushMessages()
  const store = useRoot()
  const { logins } = store
  const timer = setTimeout(() => {
    if (store.logins !== logins) return
    loading.close()
    late?.()
  }, patience)
  await forThisLogin(loadAfterLogin)
  clearTimeout(timer)
}

export async function enterApp(login: Login) {
  await takeOver(login, LOG_IN_PATIENCE)
  await replace('/index', { fromWhere: 'login' })
}

/** Behind a new password; the home page treats this as a visit like any other. */
export async function enterWithNewPassword(login: Login) {
  await takeOver(login, PATIENCE)
  await replace('/index')
}

/** Behind a new account. */
export async function startProfile(login: Login) {
  await takeOver(login, PATIENCE, () => toast(t('login_fail')))
  await go('/userinfo')
}
