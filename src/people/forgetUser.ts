import { clearLocalDeviceList } from '../devices/bound/deviceList'
import { phone } from '../platform/bridge/phone'
import { joinedNetwork } from '../platform/kit/phoneWifi'
import { forgetLaunchLogin } from '../platform/launch'
import { expirePageCookie } from '../platform/server/pageCookie'
import { DataManager } from '../platform/storage/dataManager'
import { local } from '../platform/storage/local'
import { wifiPasswords } from '../platform/storage/wifiPasswords'
import { clearPassword } from '../store/password'
import { useRoot, userState } from '../store/root'
import { noteLogOut, noteRefusal } from './formerUser'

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
  'mustLogIn',
  'sleep_scene_info',
]

/** Otherwise the next user could give the passwords of the home's Wi-Fi to a device of their own. */
function forgetNetworks() {
  const ofDevices = useRoot().deviceList.map(({ wifiName }) => wifiName)
  wifiPasswords.forgetAll([joinedNetwork()?.ssid, ...ofDevices].filter((ssid) => ssid !== undefined))
}

/** Deletes all that this phone knows of its user, for example before another user's login is stored. */
export function forgetUser() {
  const store = useRoot()
  phone.tell('push/removeAllLocal')
  forgetNetworks()
  clearLocalDeviceList()
  for (const key of KEYS) local.set(key, '')
  local.remove('androidCookie')
  store.logins += 1
  // Reset the store after the storage, since its initial state is read from there.
  Object.assign(store, userState())
  store.UPDATE_HEADER({ 'S-userId': '' })
  expirePageCookie()
  forgetLaunchLogin()
  DataManager.clearAllData()
}

/** Ends the login on this phone, which then opens no screen without a password. `lastUser`: the name to offer there. */
export function endLogin(lastUser: string) {
  forgetUser()
  clearPassword()
  useRoot().UPDATE_USER_ACCOUNT({ lastUser })
  noteLogOut()
}

/**
 * Closes the phone after the server has refused the saved password. It may have had another reason than a new password,
 * so the account stays: the next start tries it again, and nobody has to type anything if that succeeds.
 */
export function closeUntilLogIn() {
  const store = useRoot()
  noteRefusal()
  store.mustLogIn = true
  store.UPDATE_COOKIE(null)
  local.set('cookieStr', '')
  local.remove('androidCookie')
  forgetLaunchLogin()
}
