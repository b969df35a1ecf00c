import { clearLocalDeviceList } from '../../devices/bound/deviceList'
import { noteLogOut } from '../../devices/store/formerUser'
import { expirePageCookie } from '../../devices/store/pageCookie'
import { clearPassword } from '../../devices/store/password'
import { useRoot, userState } from '../../devices/store/root'
import { phone } from '../../platform/bridge/phone'
import { joinedNetwork } from '../../platform/kit/phoneWifi'
import { forgetLaunchLogin } from '../../platform/launch'
import { DataManager } from '../../platform/storage/dataManager'
import { clearLocal, local } from '../../platform/storage/local'
import { wifiPasswords } from '../../platform/storage/wifiPasswords'
import { go } from '../../ui/navigation'

/** The stored values of a login. Consent, country and the lamps' last settings are kept. */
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

/** Values that don't belong to an account: the consent, the language and the log settings. */
const KEPT_KEYS = ['agree_license', 'copyinfo_language', 'APP_LOG_CONFIG']

/** Deletes the data of this account. Only the login name is kept, to offer it at the next log-in. */
function forgetUser(lastUser: string) {
  const store = useRoot()
  clearLocalDeviceList()
  for (const key of KEYS) local.set(key, '')
  local.remove('androidCookie')
  store.logins += 1
  // Reset the store after the storage, since its initial state is read from there.
  Object.assign(store, userState())
  store.UPDATE_HEADER({ 'S-userId': '' })
  expirePageCookie()
  clearPassword()
  forgetLaunchLogin()
  DataManager.clearAllData()
  store.UPDATE_USER_ACCOUNT({ lastUser })
  noteLogOut()
}

/** Deletes the saved Wi-Fi passwords. */
function forgetNetworks() {
  const ofDevices = useRoot().deviceList.map(({ wifiName }) => wifiName)
  wifiPasswords.forgetAll([joinedNetwork()?.ssid, ...ofDevices].filter((ssid) => ssid !== undefined))
}

/** Leaves without waiting for any answer of the phone. */
function leave(forget: () => void) {
  phone.ask('audioPlay/pause', { from: 'deleteAccount' })
  phone.tell('push/removeAllLocal')
  forget()
  return go('/start')
}

/** Ends the login on this phone. */
export const logOut = () => leave(() => forgetUser(useRoot().userAccount.lastUser))

/** Deletes all data of a deleted account on this phone. */
export const forgetAccount = () =>
  leave(() => {
    forgetNetworks()
    clearLocal(KEPT_KEYS)
    forgetUser('')
  })
