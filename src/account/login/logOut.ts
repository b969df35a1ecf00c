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

/** What the phone has of its own: the consent, the language, and what developers want to see in the log. */
const OF_THE_PHONE = ['agree_license', 'copyinfo_language', 'APP_LOG_CONFIG']

/** The next account on this phone sees nothing of this one; only the login name is offered again. */
function forgetUser(lastUser: string) {
  const store = useRoot()
  clearLocalDeviceList()
  for (const key of KEYS) local.set(key, '')
  local.remove('androidCookie')
  store.logins += 1
  // Nothing is stored any more that could come back here.
  Object.assign(store, userState())
  store.UPDATE_HEADER({ 'S-userId': '' })
  expirePageCookie()
  clearPassword()
  forgetLaunchLogin()
  DataManager.clearAllData()
  store.UPDATE_USER_ACCOUNT({ lastUser })
  noteLogOut()
}

/** The home's Wi-Fi is their user's, too. */
function forgetNetworks() {
  const ofDevices = useRoot().deviceList.map(({ wifiName }) => wifiName)
  wifiPasswords.forgetAll([joinedNetwork()?.ssid, ...ofDevices].filter((ssid) => ssid !== undefined))
}

/** Nothing that a device or the player answers can hold it up. */
function leave(forget: () => void) {
  phone.ask('audioPlay/pause', { from: 'deleteAccount' })
  phone.tell('push/removeAllLocal')
  forget()
  return go('/start')
}

/** Ends the login on this phone. */
export const logOut = () => leave(() => forgetUser(useRoot().userAccount.lastUser))

/** The account is gone, and nothing stays that speaks of its user. */
export const leaveForGood = () =>
  leave(() => {
    forgetNetworks()
    clearLocal(OF_THE_PHONE)
    forgetUser('')
  })
