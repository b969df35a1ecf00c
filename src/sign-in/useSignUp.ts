/*
 * Holds the sign-up form, from the request for a code to the new account. A submit checks the
 * name, then the code, and registers only if the code was accepted; the resulting login goes to
 * `enter`. The name rule depends on whether the user is in mainland China, and it is applied both
 * when a code is requested and on submit, since the name can be edited in between.
 */
import { reactive } from 'vue'
import { t } from '../i18n'
import { getTypeWithUserAccount, isNameAllowed, loginNameOf } from '../people/accountName'
import { passwordSetter, register } from '../people/newPassword'
import { type Login, phoneUser } from '../people/signIn'
import { api } from '../platform/server/client'
import type { Moment } from '../platform/time/moment'
import { toast } from '../ui/components/toast'
import { isMainland, lackingAccount, lackingCode, lackingConsent, lackingPassword } from '../ui/forms/formRules'
import { useCodeRequest } from '../ui/forms/useCodeRequest'
import { useSubmit } from '../ui/forms/useSubmit'
import { useWhileOpen } from '../ui/lifetime'

/** Creates an account with a verification code. `enter` opens the next screen. */
export function useSignUp(
  enter: (login: Login, isInTime: Moment) => Promise<unknown>,
  person = phoneUser(useWhileOpen()),
) {
  // Both run as soon as the form is set up, not on submit.
  person.cancelOthers?.()
  person.resetCountry()
  const form = reactive({ user: '', code: '', password: '', agreed: false })
  const codeRequest = useCodeRequest({ send: api.sendRegisterCode, options: person.options })
  const setPassword = passwordSetter(person)

  async function requestCode() {
    const missing = lackingAccount(form.user)
    if (missing) return toast(t(missing))
    if (!isNameAllowed(form.user, isMainland())) return toast(t('account_error'))
    await codeRequest.ask(loginNameOf(form.user))
  }

  async function createAccount(username: string) {
    const { code, password } = form
    const checked = await api.checkCode({ username, type: getTypeWithUserAccount(username), code }, person.options())
    // A refused code takes the place of the registration's answer, so `attempt` handles both
    // failures alike.
    return checked.ok ? register({ username, password, code }, person) : checked
  }

  async function attempt(isInTime: Moment) {
    if (!isNameAllowed(form.user, isMainland())) return t('account_error')
    const username = loginNameOf(form.user)
    // `createAccount` is already running when `setPassword` gets its promise. It has read code and
    // password from the form by then.
    const login = await setPassword({ username, password: form.password }, createAccount(username))
    if (!login.ok) return login.message
    await enter(login.data, isInTime)
  }

  // The first lack wins: with an empty form, the password is named before the code and the
  // account.
  const lacks = () =>
    lackingPassword(form.password) ?? lackingCode(form.code) ?? lackingAccount(form.user) ?? lackingConsent(form.agreed)
  return { form, codeRequest, requestCode, ...useSubmit({ lacks, attempt }) }
}
