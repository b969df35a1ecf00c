import { reactive } from 'vue'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { getTypeWithUserAccount, isNameAllowed, loginNameOf } from '../people/accountName'
import { api } from '../platform/server/client'
import { readCookie } from '../platform/server/session'
import { toast } from '../ui/components/toast'
import { lackingAccount, lackingCode, lackingPassword } from '../ui/forms/formRules'
import { useCodeRequest } from '../ui/forms/useCodeRequest'
import { useSubmit } from '../ui/forms/useSubmit'
import { useHere } from '../ui/lifetime'
import { goBack, useQuery } from '../ui/navigation'
import { findCountry, type Login, logIn, phoneUser } from './signIn'

/** Resets the password with a verification code, and logs in with it. `enter` opens the next screen. */
export function useReset(enter: (login: Login) => Promise<unknown>, person = phoneUser(useHere())) {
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

  function account() {
    const username = loginNameOf(form.user)
    return { username, type: getTypeWithUserAccount(username) }
  }

  /** A mobile number of mainland China is accepted in every country. */
  const isName = () => isNameAllowed(form.user, true)

  /** The code is requested only if the account exists. */
  async function checkAccount() {
    const country = await findCountry(account().username, person)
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

  async function attempt() {
    if (!isName()) return t('account_error')
    person.cancelOthers?.()
    const { code, password } = form
    const proof = { ...account(), code }
    const checked = await api.checkCode(proof, person.options())
    if (!checked.ok) return checked.message
    const changed = await api.setForgottenPassword({ ...proof, password }, person.options())
    if (!changed.ok) return changed.message
    // The log-in screen must not suggest the old password again.
    Object.assign(findPassword, { user: '', password: '' })
    return enterWith(proof.username, password)
  }

  /** If this log-in fails, the new password is still valid, and the user can try again on the log-in screen. */
  async function enterWith(username: string, password: string) {
    const login = await logIn(username, password, person)
    if (!login.ok) {
      findPassword.user = form.user
      goBack()
      return login.message
    }
    const { cookie, setCookie } = login.data
    await enter({ ...login.data, cookie: { ...cookie, ...readCookie(setCookie) } })
  }

  const lacks = () => lackingAccount(form.user) ?? lackingCode(form.code) ?? lackingPassword(form.password)
  return { form, codeRequest, requestCode, ...useSubmit({ lacks, attempt }) }
}
