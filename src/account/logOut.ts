import { clientManager } from '../devices/links/clientManager'
import { expirePageCookie } from '../devices/store/pageCookie'
import { clearPassword } from '../devices/store/password'
import { emptyAccount, emptyUser, emptyUserExt } from '../devices/store/records'
import { useRoot } from '../devices/store/root'
import { phone } from '../platform/bridge/phone'
import { DataManager } from '../platform/storage/dataManager'
import { local } from '../platform/storage/local'
import { go } from '../shell/navigation'

/** Everything that belongs to the login. Consent, country and the lamps' last settings stay with the phone. */
const KEYS = ['user', 'userAccount', 'cookie', 'userExt', 'cookieStr', 'friendList', 'musicMode', 'user_device_list']

/** The next account on this phone sees nothing of this one; only the login name is offered again. */
function forgetUser() {
  const store = useRoot()
  const { lastUser } = store.userAccount
  for (const key of KEYS) local.set(key, '')
  local.remove('androidCookie')
  store.$patch({
    user: { ...emptyUser },
    userExt: { ...emptyUserExt },
    userAccount: { ...emptyAccount },
    cookie: { sid: '', remember: '' },
    friendList: [],
    deviceList: [],
    firstLogin: true,
  })
  expirePageCookie()
  clearPassword()
  DataManager.clearAllData()
  store.UPDATE_USER_ACCOUNT({ lastUser })
}

/** Ends the login on this phone. Nothing that a device or the player answers can hold it up. */
export function logOut() {
  clientManager.closeAll()
  phone.ask('audioPlay/pause', { from: 'deleteAccount' })
  forgetUser()
  return go('/start')
}
