import { reactive } from 'vue'
import { t } from '../../i18n'
import { getTypeWithUserAccount, loginNameOf } from '../../people/accountName'
import { api, type Reply } from '../../platform/server/client'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { lackingCode } from '../../ui/forms/formRules'
import { useCodeRequest } from '../../ui/forms/useCodeRequest'
import { useSubmit } from '../../ui/forms/useSubmit'
import { useLeave } from '../../ui/useLeave'

/** The login names that can be added to an account, by the server's codes. */
const kinds = {
  1: { field: 'email', title: 'register_email', missing: 'input_email', wrong: 'email_address_error' },
  2: { field: 'mobile', title: 'phone_number', missing: 'input_phone', wrong: 'wrong_number' },
} as const

/** The timeout of the requests, in seconds. */
const TIMEOUT = 15

/** The server's code for a name that an account has already. */
const TAKEN = 2030

async function isOwn(username: string) {
  const found = await api.searchFriend({ username }, { timeout: TIMEOUT })
  return found.ok && String(found.data.userInfo.userId) === useRoot().user.userId
}

/** Adds an e-mail address (1) or a mobile number of mainland China (2) to the account, with a verification code. */
export function useBinding(type: keyof typeof kinds) {
  const { field, title, missing, wrong } = kinds[type]
  const form = reactive({ account: '', code: '' })
  const { leave } = useLeave()
  const codeRequest = useCodeRequest({
    send: (code, options) => unlessOwn(code.username, api.sendBindCode(code, options)),
  })

  function keep(username: string) {
    useRoot().user[field] = username
    leave()
  }

  /** If the name is taken, it may be the user's own: an earlier request has added it, but its answer was lost. */
  async function unlessOwn<T>(username: string, answer: Promise<Reply<T>>): Promise<Reply<T>> {
    const reply = await answer
    if (reply.ok || reply.status !== TAKEN || !(await isOwn(username))) return reply
    keep(username)
    // It is added, so there is nothing to tell.
    return { ...reply, message: '' }
  }

  /** The field expects a number without its prefix. */
  const isRight = () => !form.account.includes(' ') && getTypeWithUserAccount(form.account) === String(type)

  function requestCode() {
    if (!form.account) toast(t(missing))
    else if (!isRight()) toast(t(wrong))
    else codeRequest.ask(loginNameOf(form.account))
  }

  async function attempt() {
    if (!isRight()) return t(wrong)
    const username = loginNameOf(form.account)
    const account = { username, type: String(type), code: form.code }
    const bound = await unlessOwn(username, api.bindAccount(account, { timeout: TIMEOUT }))
    if (!bound.ok) return bound.message
    keep(username)
  }

  const lacks = () => (form.account ? lackingCode(form.code) : missing)
  return { title, form, leave, codeRequest, requestCode, ...useSubmit({ lacks, attempt, atOnce: true }) }
}
