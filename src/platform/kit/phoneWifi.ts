import { id, listOf, number, type Read, record, text } from '../read'
import { kit } from './kit'

/** Letters of a name as the network itself spells them. They may come as a list or as text with commas. */
const bytes = (given: unknown): number[] | undefined =>
  listOf(number)(typeof given === 'string' ? given.split(',') : Array.from((given as ArrayLike<number>) ?? []))

/** Some phones put the whole name between quotes. A quote within it belongs to the name. */
const name = (given: unknown) => id(text(given)?.replace(/^"(.*)"$/s, '$1'))

const connection = record({ ssid: name, ssidRaw: bytes }, { gatewayIp: text })
const network = record({
  ssid: name,
  ssidRaw: bytes,
  /** dBm */
  level: -100,
  isEncrypted: false,
})
export type WifiConnection = Read<typeof connection>
export type WifiNetwork = Read<typeof network>

/** The phone's own Wi-Fi: `tallorNetNative`. */
export interface PhoneWifi {
  /** One of `kNetworkStatus`, at once. */
  getNetworkState(): number
  /** At once; nothing without Wi-Fi. */
  getWiFiConnectionInfo(): unknown
  /** Calls back once. */
  startWiFiScan(found: (networks: unknown) => void): void
}

const WIFI = 2

/** The network that the phone is in; nothing where it is in none, or can't tell its name. */
export function joinedNetwork(): WifiConnection | undefined {
  const { tallorNetNative } = kit()
  return tallorNetNative.getNetworkState() === WIFI ? connection(tallorNetNative.getWiFiConnectionInfo()) : undefined
}

/** All networks in reach of the phone. */
export const findNetworks = () =>
  new Promise<WifiNetwork[]>((resolve) =>
    kit().tallorNetNative.startWiFiScan((found) => resolve(listOf(network)(found) ?? [])),
  )
