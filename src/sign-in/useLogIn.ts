/*
 * Holds the log-in form and turns a submit into a login. An attempt checks the name, then any
 * objection of the person, and only then sends requests: first for the country, then for the login
 * itself. Each failure ends the attempt with a text, and success hands the login to `enter`.
 */
import { reactive } from 'vue'
import { t } from '../i18n'
import { isNameAllowed, loginNameOf } from '../people/accountName'
import { type Login, logIn, phoneUser, setCountryOf } from '../people/signIn'
import type { Moment } from '../platform/time/moment'
import { useRoot } from '../store/root'
import { isMainland, lackingAccount, lackingConsent, lackingPassword } from '../ui/forms/formRules'
import { useSubmit } from '../ui/forms/useSubmit'
import { useWhileOpen } from '../ui/lifetime'

/** The input from before a password reset. It is deleted when it is read, since it contains a password. */
function typedBefore() {
  const { findPassword } = useRoot()
  // The copy must come first: `Object.assign` empties the stored object itself, so a plain
  // reference would return two empty strings.
  const typed = { ...findPassword }
  Object.assign(findPassword, { user: '', password: '' })
  return typed
}

/** The log-in form and its requests. `enter` opens the next screen. */
export function useLogIn(
  enter: (login: Login, isInTime: Moment) => Promise<unknown>,
  person = phoneUser(useWhileOpen()),
) {
  const { user, password } = typedBefore()
  // `||` lets an empty stored name fall back to the person's last one.
  const form = reactive({ user: user || (person.lastName?.() ?? ''), password, agreed: false })

  async function attempt(isInTime: Moment) {
    if (!isNameAllowed(form.user, isMainland())) return t('account_error')
    const objection = person.objectionTo?.(form.user)
    if (objection) return objection
    person.cancelOthers?.()
    const username = loginNameOf(form.user)
    const country = await setCountryOf(username, person)
    if (!country.ok) return country.message
    const login = await logIn(username, form.password, person)
    if (!login.ok) return login.message
    // Nothing is returned here, since a returned text means failure.
    await enter(login.data, isInTime)
  }

  const lacks = () => lackingAccount(form.user) ?? lackingPassword(form.password) ?? lackingConsent(form.agreed)
  return { form, ...useSubmit({ lacks, attempt }) }
}
