import { computed, reactive, ref, shallowRef } from 'vue'
import { isDeviceNetwork } from '../devices/kinds/registry'
import type { HomeNetwork } from '../devices/onboarding/wifiSetup'
import { t } from '../i18n'
import { onForegroundChange } from '../platform/bridge/phone'
import { joinedNetwork, type WifiConnection } from '../platform/kit/phoneWifi'
import { wifiPasswords } from '../platform/storage/wifiPasswords'
import { toast } from '../ui/components/toast'
import { onLeave, useLatest } from '../ui/lifetime'

/** Time for the phone to reconnect to its network, in milliseconds. If it needs longer, the form looks again. */
const RECONNECT_TIME = 1500
const MIN_PASSWORD_LENGTH = 8

/** The form for the home Wi-Fi and its password. The password can be saved in the phone's secure store. */
export function useHomeNetwork() {
  const latest = useLatest()
  const network = shallowRef<Pick<WifiConnection, 'ssid' | 'ssidRaw'>>()
  const form = reactive({ password: '', remember: false })
  /** The saved password. It is never put into the form, where others could read it. */
  const kept = ref('')
  const password = () => form.password || kept.value
  /** The user has chosen another network than the phone's own. */
  const isChosen = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The name of the network for which the password was typed. The phone may have none now. */
  let lastSsid: string | undefined

  /**
   * Shows another network, and clears the password. Without a network the password stays: a phone that was just
   * unlocked has none for some seconds, and then the same one again.
   */
  function show(found: typeof network.value) {
    network.value = found
    if (!found || found.ssid === lastSsid) return
    if (lastSsid) Object.assign(form, { password: '', remember: false })
    lastSsid = found.ssid
    kept.value = ''
    latest(wifiPasswords.get(found.ssid)).then((password) => {
      kept.value = password
      if (password && !form.password) form.remember = true
    })
  }

  function read() {
    clearTimeout(timer)
    if (isChosen.value) return
    const joined = joinedNetwork()
    show(joined)
    if (!joined) timer = setTimeout(read, RECONNECT_TIME)
  }

  function choose(chosen: typeof network.value) {
    isChosen.value = chosen?.ssid !== joinedNetwork()?.ssid
    show(chosen)
  }

  /**
   * Keeps or forgets the password, as the user wishes, and returns the shown network. `undefined`: a device can't use
   * it, which the user is told, or the phone has changed its network meanwhile, which the form shows.
   */
  function take(): HomeNetwork | undefined {
    const before = network.value?.ssid
    read()
    const { value } = network
    if (!value || !joinedNetwork()) return void toast(t('phone_wifi_2.4g'))
    if (value.ssid !== before) return undefined
    if (form.remember) wifiPasswords.keep(value.ssid, password())
    else wifiPasswords.forget(value.ssid)
    if (isDeviceNetwork(value.ssid)) return void toast(t('tips_connect_family_wifi'))
    const { ssid, ssidRaw } = value
    return { ssid, password: password(), ...(ssidRaw && { ssidRaw }) }
  }

  read()
  const stop = onForegroundChange((foreground) => {
    clearTimeout(timer)
    if (foreground) timer = setTimeout(read, RECONNECT_TIME)
  })
  onLeave(() => {
    stop()
    clearTimeout(timer)
  })
  return {
    network,
    form,
    isKept: computed(() => Boolean(kept.value)),
    isComplete: computed(() => password().trim().length >= MIN_PASSWORD_LENGTH),
    choose,
    take,
  }
}
