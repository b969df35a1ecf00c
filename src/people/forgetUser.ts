import { clearLocalDeviceList, disconnectDevices } from '../devices/bound/deviceList'
import { joinedNetwork } from '../platform/kit/phoneWifi'
import { forgetLaunchLogin } from '../platform/launch'
import { DataManager } from '../platform/storage/dataManager'
import { local } from '../platform/storage/local'
import { wifiPasswords } from '../platform/storage/wifiPasswords'
import { clearPassword } from '../store/password'
import { useRoot } from '../store/root'
import { noteLogOut } from './formerUser'
import { stopReminder } from './sleepReminder'

/** Otherwise the next user could give the passwords of the home's Wi-Fi to a device of their own. */
function forgetNetworks() {
  const ofDevices = useRoot().deviceList.map(({ wifiName }) => wifiName)
  wifiPasswords.forgetAll([joinedNetwork()?.ssid, ...ofDevices].filter((ssid) => ssid !== undefined))
}

/** Deletes all copies of the login. */
function forgetCookie() {
  useRoot().UPDATE_COOKIE(null)
  local.set('cookieStr', '')
  local.remove('androidCookie')
  forgetLaunchLogin()
}

/**
 * Deletes all that this phone knows of its user, for example before another user's login is stored. Consent, country
 * and the lamps' last settings are kept.
 */
export function forgetUser() {
  const store = useRoot()
  stopReminder()
  forgetNetworks()
  clearLocalDeviceList()
  forgetCookie()
  store.logins += 1
  store.clearUser()
  store.header['S-userId'] = ''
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
  disconnectDevices()
  store.logins += 1
  store.mustLogIn = true
  forgetCookie()
}
