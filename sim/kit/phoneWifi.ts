import type { PhoneWifi } from '../../src/platform/kit/wifiApi'
import type { KitPage } from './page'

const SCAN_TIME = 2000
const WIFI = 2

/** The kit's object for the phone's Wi-Fi. */
export function phoneWifi(page: KitPage): PhoneWifi {
  const { phone, devices, dialect, faults } = page.world
  /** The bytes of a network's name. Some phones don't have them, and some give a buffer. */
  function bytes(name: string) {
    const letters = new TextEncoder().encode(name)
    if (!dialect.terse) return { ssidRaw: Array.from(letters) }
    return phone.system === 'Android' ? { ssidRaw: letters.buffer } : {}
  }
  /** The real kit may return the answer or pass it to the callback, but always before the call has returned. */
  const atOnce = (told: unknown, hear: (told: unknown) => void) => (dialect.terse ? hear(told) : told)
  const inReach = () =>
    [...devices.networks, ...devices.all.flatMap(({ ownNetwork }) => ownNetwork ?? [])].map(({ ssid }, place) => ({
      ssid,
      ...bytes(ssid),
      level: -50 - 15 * place,
      isEncrypted: true,
    }))
  return {
    getNetworkState: (hear) => atOnce(phone.switches.network, hear),
    getWiFiConnectionInfo(hear) {
      const { wifi } = phone.memory
      // Android puts names between quotes.
      const ssid = phone.system === 'Android' ? `"${wifi}"` : wifi
      const gatewayIp = phone.host?.model.opens?.ip ?? '192.168.1.1'
      return atOnce(phone.switches.network === WIFI ? { ssid, ...bytes(wifi), gatewayIp } : undefined, hear)
    },
    startWiFiScan: (found) =>
      faults.answer('tallorNetNative.startWiFiScan', inReach, (networks) => page.closed || found(networks), SCAN_TIME),
  }
}
