import type { PhoneWifi } from '../../src/platform/kit/phoneWifi'
import type { KitPage } from './page'

const LOOKS_FOR = 2000
const WIFI = 2

const bytes = (name: string) => Array.from(new TextEncoder().encode(name))

/** The phone's Wi-Fi, as the kit tells of it. */
export function phoneWifi(page: KitPage): PhoneWifi {
  const { phone, devices, faults } = page.world
  page.offers('tallorNetNative', ['startWiFiScan'])
  const inReach = () =>
    [...devices.networks, ...devices.all.flatMap(({ ownNetwork }) => ownNetwork ?? [])].map(({ ssid }, place) => ({
      ssid,
      ssidRaw: bytes(ssid),
      level: -50 - 15 * place,
      isEncrypted: true,
    }))
  return {
    getNetworkState: () => phone.switches.network,
    getWiFiConnectionInfo() {
      const { wifi } = phone.memory
      // Android puts names between quotes.
      const ssid = phone.system === 'Android' ? `"${wifi}"` : wifi
      return phone.switches.network === WIFI
        ? { ssid, ssidRaw: bytes(wifi), gatewayIp: phone.host?.model.opens?.ip ?? '192.168.1.1' }
        : undefined
    },
    startWiFiScan: (found) =>
      faults.answer('tallorNetNative.startWiFiScan', inReach, (networks) => page.closed || found(networks), LOOKS_FOR),
  }
}
