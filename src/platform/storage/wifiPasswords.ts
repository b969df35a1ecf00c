import { id, listOf } from '../read'
import { local } from './local'
import { secureStore } from './secureStore'

/** The secure store can't list its keys, so the names of the networks are stored here. */
const KEY = 'keptNetworks'

const networks = () => listOf(id)(local.get(KEY)) ?? []
const keyOf = (ssid: string) => `${ssid}_pwd`

/** Passwords of Wi-Fi networks. Users can let the phone remember them for the next device. */
export const wifiPasswords = {
  get: (ssid: string) => secureStore.get(keyOf(ssid)),
  keep(ssid: string, password: string) {
    local.set(KEY, [...new Set([...networks(), ssid])])
    secureStore.set(keyOf(ssid), password)
  },
  forget: (ssid: string) => secureStore.remove(keyOf(ssid)),
  /** `others`: networks whose passwords an earlier version of the app may have kept. */
  forgetAll(others: string[]) {
    for (const ssid of new Set([...networks(), ...others])) wifiPasswords.forget(ssid)
  },
}
