import { reactive } from 'vue'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { asSent, getTypeWithUserAccount, isNameAllowed } from '../people/accountName'
import { api } from '../platform/server/client'
import { readCookie } from '../platform/server/session'
import { toast } from '../ui/components/toast'
import { lackingAccount, lackingCode, lackingPassword } from '../ui/forms/formRules'
import { useCodeRequest } from '../ui/forms/useCodeRequest'
import { useSubmit } from '../ui/forms/useSubmit'
import { useHere } from '../ui/lifetime'
import { goBack, useQuery } from '../ui/navigation'
import { findCountry, type Login, logIn, phoneUser } from './signIn'

/** A new password by code, and the login with it. `enter` opens what comes behind the login. */
export function useReset(enter: (login: Login) => Promise<unknown>, person = phoneUser(useHere())) {
  const { findPassword } = useRoot()
  const { user, userfindpwd = '' } = useQuery<{ user: string; userfindpwd: string }>()
  if (user) findPassword.user = user
  const form = reactive({ user: userfindpwd, code: '', password: '' })
  const codeRequest = useCodeRequest({
    send: api.sendResetCode,
    options: person.options,
    retryText: 'checkout_retry',
    freeing: [],
  })

  function account() {
    const username = asSent(form.user)
    return { username, type: getTypeWithUserAccount(username) }
  }

  /** A number of the mainland has an account there, wherever its owner is now. */
  const isName = () => isNameAllowed(form.user, true)

  /** A code goes only to an account that is there. */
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
    const objection = person.objectTo?.(form.user)
    if (objection) return toast(objection)
    await codeRequest.ask(account().username, checkAccount)
  }

  async function attempt() {
    if (!isName()) return t('account_error')
    person.outrunOthers?.()
    const { code, password } = form
    const proof = { ...account(), code }
    const checked = await api.checkCode(proof, person.options())
    if (!checked.ok) return checked.message
    const changed = await api.setForgottenPassword({ ...proof, password }, person.options())
    if (!changed.ok) return changed.message
    // The log-in screen must not offer the old password again.
    Object.assign(findPassword, { user: '', password: '' })
    return enterWith(proof.username, password)
  }

  /** The new password holds, whatever becomes of the login: the log-in screen takes it too. */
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
