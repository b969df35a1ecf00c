import { computed, reactive } from 'vue'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { storedCountry } from '../../platform/server/hosts'
import { loading } from '../components/loading'
import { toast } from '../components/toast'
import { wait } from '../lifetime'
import { replace } from '../navigation'
import { ACCOUNT_EMAIL_REGEX, asSent, isNameAllowed } from './accountName'
import { loadAfterLogin } from './afterLogin'
import { bindPushMessages, findCountry, keepLogin, type Login, logIn } from './signIn'

const SHORTEST_PASSWORD = 6

/** The keyboard needs a moment to close before anything covers the page. */
const SUBMIT_DELAY = 1000
const OVERLAY_DELAY = 500
/** The overlay goes after this; a loading that takes longer still opens the app. */
const LOADING_PATIENCE = 30_000

/** The screens treat fewer countries as mainland than the hosts do. */
export const isMainland = () => ['', 'CN'].includes(storedCountry() ?? '')

/** The name of the last login, without the prefix that was only added for the server. */
function savedName() {
  const { lastUser } = useRoot().userAccount
  return ACCOUNT_EMAIL_REGEX.test(lastUser) ? lastUser : (lastUser.split(' ')[1] ?? '')
}

/** The form of an account that exists already, and its way through the server. `enter` opens what comes behind it. */
export function useLogIn(enter: (login: Login) => Promise<unknown>) {
  const { findPassword } = useRoot()
  const form = reactive({
    user: findPassword.user || savedName(),
    password: findPassword.password,
    agreed: false,
    busy: false,
  })
  const canSubmit = computed(() => Boolean(form.user) && form.password.length >= SHORTEST_PASSWORD && form.agreed)

  /** Tells the user what went wrong, if anything did. */
  async function attempt(): Promise<string | undefined> {
    if (!isNameAllowed(form.user, isMainland())) return t('account_error')
    const username = asSent(form.user)
    const country = await findCountry(username)
    if (!country.ok) return country.message
    const login = await logIn(username, form.password)
    if (!login.ok) return login.message
    await enter(login.data)
  }

  async function submit() {
    if (!canSubmit.value || form.busy) return
    form.busy = true
    await wait(SUBMIT_DELAY)
    loading.open()
    const problem = await attempt()
    if (problem) toast(problem)
    await wait(OVERLAY_DELAY)
    loading.close()
    form.busy = false
  }

  return { form, canSubmit, submit }
}

/** The login becomes the phone's own, and the home tabs open. */
export async function enterApp(login: Login) {
  keepLogin(login)
  bindPushMessages()
  const patience = setTimeout(loading.close, LOADING_PATIENCE)
  await loadAfterLogin()
  clearTimeout(patience)
  Object.assign(useRoot().findPassword, { user: '', password: '', userfindpwd: '', verifyCode: '' })
  await wait(OVERLAY_DELAY)
  await replace('/index', { fromWhere: 'login' })
}
