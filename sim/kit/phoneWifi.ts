import type { PhoneWifi } from '../../src/platform/kit/phoneWifi'
import type { KitPage } from './page'

const LOOKS_FOR = 2000
const WIFI = 2

/** The phone's Wi-Fi, as the kit tells of it. */
export function phoneWifi(page: KitPage): PhoneWifi {
  const { phone, devices, dialect, faults } = page.world
  /** Not every phone knows how a network spells its name, and some keep that as a buffer. */
  function bytes(name: string) {
    const letters = new TextEncoder().encode(name)
    if (!dialect.terse) return { ssidRaw: Array.from(letters) }
    return phone.system === 'Android' ? { ssidRaw: letters.buffer } : {}
  }
  /** Either way the page has it before its call has returned. */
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
      faults.answer('tallorNetNative.startWiFiScan', inReach, (networks) => page.closed || found(networks), LOOKS_FOR),
  }
}
