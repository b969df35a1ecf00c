import { endLogin } from '../../people/forgetUser'
import { phone } from '../../platform/bridge/phone'
import { clearLocal } from '../../platform/storage/local'
import { useRoot } from '../../store/root'
import { go } from '../../ui/navigation'

/** Values that don't belong to an account: the consent, the language, the log settings, and that there was a user. */
const KEPT_KEYS = ['agree_license', 'copyinfo_language', 'APP_LOG_CONFIG', 'hadUser']

/** Leaves without waiting for any answer of the phone. */
function leave(lastUser: string) {
  phone.ask('audioPlay/pause', { from: 'deleteAccount' })
  endLogin(lastUser)
  return go('/start')
}

export const logOut = () => leave(useRoot().userAccount.lastUser)

/** Deletes all data of a deleted account on this phone. */
export function forgetAccount() {
  leave('')
  clearLocal(KEPT_KEYS)
}
