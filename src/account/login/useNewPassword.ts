/*
 * Holds the form for a new password and the steps behind its submit button. lacks names what is
 * missing, looking at the old password first, and attempt then compares, sends and stores. A
 * failed attempt returns a message and leaves the page open, while a successful one returns
 * nothing, shows a toast and leaves.
 */
import { reactive } from 'vue'
import { t } from '../../i18n'
import { passwordSetter } from '../../people/newPassword'
import { phoneUser } from '../../people/signIn'
import { api } from '../../platform/server/client'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { lackingPassword } from '../../ui/forms/formRules'
import { useSubmit } from '../../ui/forms/useSubmit'
import { useLeave } from '../../ui/useLeave'

/** Changes the account's password. The device server uses the same one. */
export function useNewPassword() {
  const form = reactive({ old: '', new: '' })
  const { leave } = useLeave()
  const setPassword = passwordSetter(phoneUser())

  /** Returns the message of the server or the phone if it has failed. */
  async function changePassword(password: string, newPassword: string) {
    const store = useRoot()
    // Marks the change as running until setPassword has answered, whether it succeeds or not.
    store.isPasswordChanging = true
    const account = { username: store.userAccount.lastUser, password: newPassword }
    // The request starts here, and setPassword receives its promise, not its result.
    const change = api.changePassword({ password, newPassword, newPassword2: newPassword })
    const changed = await setPassword(account, change)
    store.isPasswordChanging = false
    if (!changed.ok) return changed.serverMessage ?? t('login_fail')
    // Stored only after success, so that a failed change keeps the password that still works.
    store.UPDATE_USER_ACCOUNT({ password: newPassword })
  }

  async function attempt() {
    if (form.old === form.new) return t('mine_edit_psw_input_new_psw')
    const problem = await changePassword(form.old, form.new)
    if (problem) return problem
    toast(t('edit_success'))
    leave()
  }

  const lacks = () => lackingPassword(form.old) ?? lackingPassword(form.new)
  return { form, leave, ...useSubmit({ lacks, attempt, atOnce: true }) }
}
