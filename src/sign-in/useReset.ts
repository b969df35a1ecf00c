/*
 * Lets a user who forgot their password set a new one and be logged in with it. Requesting a code
 * first finds the account's country and asks whether the account exists. Submitting checks the
 * code, sets the password and then takes the login from that answer, or logs in separately if
 * there is none. The store's `findPassword` is shared with the log-in form, which reads its name
 * and password from there, so it has to be emptied and refilled in the right order.
 */
import { reactive } from 'vue'
import { t } from '../i18n'
import { getTypeWithUserAccount, isNameAllowed, loginNameOf } from '../people/accountName'
import { passwordSetter } from '../people/newPassword'
import { type Login, logIn, phoneUser, setCountryOf } from '../people/signIn'
import { done } from '../platform/result'
import { api } from '../platform/server/client'
import { readCookie } from '../platform/server/session'
import type { Moment } from '../platform/time/moment'
import { useRoot } from '../store/root'
import { toast } from '../ui/components/toast'
import { lackingAccount, lackingCode, lackingPassword } from '../ui/forms/formRules'
import { useCodeRequest } from '../ui/forms/useCodeRequest'
import { useSubmit } from '../ui/forms/useSubmit'
import { useWhileOpen } from '../ui/lifetime'
import { goBack, useQuery } from '../ui/navigation'

/** Resets the password with a verification code, and logs in with it. `enter` opens the next screen. */
export function useReset(
  enter: (login: Login, isInTime: Moment) => Promise<unknown>,
  person = phoneUser(useWhileOpen()),
) {
  const { findPassword } = useRoot()
  const { user, userfindpwd = '' } = useQuery<{ user: string; userfindpwd: string }>()
  if (user) findPassword.user = user
  const form = reactive({ user: userfindpwd, code: '', password: '' })
  const codeRequest = useCodeRequest({
    send: api.sendResetCode,
    options: person.options,
    retryText: 'checkout_retry',
    retryCodes: [],
  })
  const setPassword = passwordSetter(person)

  // Reads the form anew on each call, so a name edited between two calls gives another account.
  function account() {
    const username = loginNameOf(form.user)
    return { username, type: getTypeWithUserAccount(username) }
  }

  /** A mobile number of mainland China is accepted in every country. */
  const isName = () => isNameAllowed(form.user, true)

  /** The code is requested only if the account exists. */
  async function checkAccount() {
    // The country comes before the question whether the account exists, and a failure there ends
    // the check with its message.
    const country = await setCountryOf(account().username, person)
    if (!country.ok) return country.message
    if (!isName()) return t('account_error')
    const found = await api.userExists(account(), person.options())
    if (!found.ok) return found.message
    return found.data.exist ? undefined : t('account_not_exist')
  }

  async function requestCode() {
    const missing = lackingAccount(form.user)
    if (missing) return toast(t(missing))
    const objection = person.objectionTo?.(form.user)
    if (objection) return toast(objection)
    await codeRequest.ask(account().username, checkAccount)
  }

  async function sendPassword() {
    const { code, password } = form
    const proof = { ...account(), code }
    const checked = await api.checkCode(proof, person.options())
    // A refused code is returned as it is, and the password request is never sent.
    return checked.ok ? api.setForgottenPassword({ ...proof, password }, person.options()) : checked
  }

  async function attempt(isInTime: Moment) {
    if (!isName()) return t('account_error')
    person.cancelOthers?.()
    const { username } = account()
    // Copied before the first wait, so that the log-in below uses the password that was set, even
    // if the form is edited meanwhile.
    const { password } = form
    // `sendPassword()` starts before `setPassword` is entered, which receives the running promise.
    // It reads the form at once, hence the same values as above.
    const set = await setPassword({ username, password }, sendPassword())
    if (!set.ok) return set.message
    const login = set.data ? done(set.data) : await logIn(username, password, person)
    // The log-in screen must not suggest the old password again.
    Object.assign(findPassword, { user: '', password: '' })
    // If only the log-in failed, `goToLogIn` puts the name back. It must run after the clearing
    // above, which would delete that name again.
    return login.ok ? enterWith(login.data, isInTime) : goToLogIn(login.message)
  }

  async function enterWith({ cookie, setCookie, ...login }: Login, isInTime: Moment): Promise<undefined> {
    // Fields read from the header line replace those of the same name in `cookie`; the others
    // stay.
    await enter({ ...login, setCookie, cookie: { ...cookie, ...readCookie(setCookie) } }, isInTime)
  }

  /** The new password is valid, and the user can try again there. */
  function goToLogIn(message: string) {
    findPassword.user = form.user
    goBack()
    return message
  }

  const lacks = () => lackingAccount(form.user) ?? lackingCode(form.code) ?? lackingPassword(form.password)
  return { form, codeRequest, requestCode, ...useSubmit({ lacks, attempt }) }
}
