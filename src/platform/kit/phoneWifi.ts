import { kNetworkStatus } from '../codes'
import { id, listOf, number, type Read, record, text } from '../read'
import { exchange } from './ask'
import { kit } from './kit'
import type { Listener } from './wifiApi'

/** The bytes of a network's name, as a list, a buffer or text with commas. Some phones can't give them. */
function bytes(given: unknown): number[] | undefined {
  const isBuffer = Object.prototype.toString.call(given) === '[object ArrayBuffer]'
  const list = isBuffer ? new Uint8Array(given as ArrayBuffer) : typeof given === 'string' ? given.split(',') : given
  const letters = listOf(number)(Array.from((list as ArrayLike<number>) ?? []))
  return letters?.length ? letters : undefined
}

/** Some phones put the whole name between quotes. A quote within it belongs to the name. */
const name = (given: unknown) => id(text(given)?.replace(/^"(.*)"$/s, '$1'))

const connection = record({ ssid: name }, { ssidRaw: bytes, gatewayIp: text })
const network = record(
  {
    ssid: name,
    /** dBm */
    level: -100,
    isEncrypted: false,
  },
  { ssidRaw: bytes },
)
export type WifiConnection = Read<typeof connection>
export type WifiNetwork = Read<typeof network>

/** Some phones return the answer, others pass it to `listener` before the call ends. */
function atOnce(ask: (listener: Listener) => unknown): unknown {
  let reported: unknown
  const returned = ask((given) => {
    reported = given
  })
  return returned ?? reported
}

const networkState = () => number(atOnce((listener) => kit().tallorNetNative.getNetworkState(listener)))
export const hasNetwork = () => networkState() !== kNetworkStatus.NotReachable
export const isOnWifi = () => networkState() === kNetworkStatus.Wifi

/** The phone's Wi-Fi network; `undefined` without one, or if the phone can't tell its name. */
export const joinedNetwork = (): WifiConnection | undefined =>
  isOnWifi() ? connection(atOnce((listener) => kit().tallorNetNative.getWiFiConnectionInfo(listener))) : undefined

/** Milliseconds after which the answer is lost. A phone without a Wi-Fi connection needs more than 20 seconds. */
const SCAN_LIMIT = 30_000

/** Asks the phone for all Wi-Fi networks in its reach. */
export const scanNetworks = () =>
  exchange<WifiNetwork[]>('startWiFiScan', (answer) => {
    setTimeout(answer, SCAN_LIMIT, kit().BLE_RET.status.timeout)
    kit().tallorNetNative.startWiFiScan((given) => answer(0, listOf(network)(given) ?? []))
  })

/** These networks, for a search that has other ways, too: without an answer there are none. */
export async function findNetworks(): Promise<WifiNetwork[]> {
  const found = await scanNetworks()
  return found.ok ? found.data : []
}
