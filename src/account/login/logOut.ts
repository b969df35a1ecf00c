import { clearLocalDeviceList } from '../../devices/bound/deviceList'
import { noteLogOut } from '../../devices/store/formerUser'
import { expirePageCookie } from '../../devices/store/pageCookie'
import { clearPassword } from '../../devices/store/password'
import { useRoot, userState } from '../../devices/store/root'
import { phone } from '../../platform/bridge/phone'
import { forgetLaunchLogin } from '../../platform/launch'
import { DataManager } from '../../platform/storage/dataManager'
import { local } from '../../platform/storage/local'
import { go } from '../../ui/navigation'

/** Everything that belongs to the login. Consent, country and the lamps' last settings stay with the phone. */
const KEYS = [
  'user',
  'userAccount',
  'cookie',
  'userExt',
  'cookieStr',
  'friendList',
  'sleepPushStatus',
  'friendPushStatus',
  'musicMode',
]

/** The next account on this phone sees nothing of this one; only the login name is offered again. */
function forgetUser() {
  const store = useRoot()
  const { lastUser } = store.userAccount
  clearLocalDeviceList()
  for (const key of KEYS) local.set(key, '')
  local.remove('androidCookie')
  store.logins += 1
  // Nothing is stored any more that could come back here.
  Object.assign(store, userState())
  expirePageCookie()
  clearPassword()
  forgetLaunchLogin()
  DataManager.clearAllData()
  store.UPDATE_USER_ACCOUNT({ lastUser })
  noteLogOut()
}

/** Ends the login on this phone. Nothing that a device or the player answers can hold it up. */
export function logOut() {
  phone.ask('audioPlay/pause', { from: 'deleteAccount' })
  forgetUser()
  return go('/start')
}
