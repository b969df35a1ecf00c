import { reactive } from 'vue'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { api } from '../../platform/server/client'
import { toast } from '../../ui/components/toast'
import { lackingPassword } from '../../ui/forms/formRules'
import { useSubmit } from '../../ui/forms/useSubmit'
import { useLeave } from '../../ui/useLeave'

/** Changes the account's password. The device server uses the same one. */
export function useNewPassword() {
  const form = reactive({ old: '', new: '' })
  const { leave } = useLeave()

  async function attempt() {
    const { old: password, new: newPassword } = form
    if (password === newPassword) return t('mine_edit_psw_input_new_psw')
    const changed = await api.changePassword({ password, newPassword, newPassword2: newPassword })
    if (!changed.ok) return changed.serverMessage ?? t('login_fail')
    useRoot().UPDATE_USER_ACCOUNT({ password: newPassword })
    toast(t('edit_success'))
    leave()
  }

  const lacks = () => lackingPassword(form.old) ?? lackingPassword(form.new)
  return { form, leave, ...useSubmit({ lacks, attempt }) }
}
