import { reactive } from 'vue'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { asSent, isNameAllowed } from '../people/accountName'
import { isMainland, lackingAccount, lackingConsent, lackingPassword } from '../ui/forms/formRules'
import { useSubmit } from '../ui/forms/useSubmit'
import { useHere } from '../ui/lifetime'
import { findCountry, type Login, logIn, phoneUser } from './signIn'

/** What was typed before a detour over the reset. It is handed over once, so that nobody else finds it. */
function typedBefore() {
  const { findPassword } = useRoot()
  const typed = { ...findPassword }
  Object.assign(findPassword, { user: '', password: '' })
  return typed
}

/** The form of an account that exists already, and its way through the server. `enter` opens what comes behind it. */
export function useLogIn(enter: (login: Login) => Promise<unknown>, person = phoneUser(useHere())) {
  const { user, password } = typedBefore()
  const form = reactive({ user: user || (person.lastName?.() ?? ''), password, agreed: false })

  async function attempt() {
    if (!isNameAllowed(form.user, isMainland())) return t('account_error')
    const objection = person.objectTo?.(form.user)
    if (objection) return objection
    person.outrunOthers?.()
    const username = asSent(form.user)
    const country = await findCountry(username, person)
    if (!country.ok) return country.message
    const login = await logIn(username, form.password, person)
    if (!login.ok) return login.message
    await enter(login.data)
  }

  const lacks = () => lackingAccount(form.user) ?? lackingPassword(form.password) ?? lackingConsent(form.agreed)
  return { form, ...useSubmit({ lacks, attempt }) }
}
