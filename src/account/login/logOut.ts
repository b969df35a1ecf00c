import { noteLogOut } from '../../devices/store/formerUser'
import { clearPassword } from '../../devices/store/password'
import { useRoot } from '../../devices/store/root'
import { forgetUser } from '../../people/forgetUser'
import { phone } from '../../platform/bridge/phone'
import { clearLocal } from '../../platform/storage/local'
import { go } from '../../ui/navigation'

/** Values that don't belong to an account: the consent, the language and the log settings. */
const KEPT_KEYS = ['agree_license', 'copyinfo_language', 'APP_LOG_CONFIG']

/** Leaves without waiting for any answer of the phone. `lastUser`: the login name to offer at the next log-in. */
function leave(lastUser: string, forgetMore = () => {}) {
  phone.ask('audioPlay/pause', { from: 'deleteAccount' })
  forgetUser()
  forgetMore()
  clearPassword()
  useRoot().UPDATE_USER_ACCOUNT({ lastUser })
  noteLogOut()
  return go('/start')
}

/** Ends the login on this phone. */
export const logOut = () => leave(useRoot().userAccount.lastUser)

/** Deletes all data of a deleted account on this phone. */
export const forgetAccount = () => leave('', () => clearLocal(KEPT_KEYS))
