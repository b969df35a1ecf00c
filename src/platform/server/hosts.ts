import { env } from '../config'
import { id, number, record, text } from '../read'
import { local } from '../storage/local'

const MAINLAND = ['', 'CN', '+86']

const userCountry = record({}, { countryCode: text })
const userServer = record({ httpAddress: id, tcpAddress: id, port: number })

/** The country of the signed-in account; `undefined` before the first sign-in. */
export const storedCountry = () => userCountry(local.get('userCountry'))?.countryCode

/** `isKnown`: it is the account's country, not the phone's. */
export const storeCountry = (countryCode: string | undefined, isKnown = true) =>
  local.set('userCountry', { countryCode, isNeedUpdateCountryCode: !isKnown })

/** Without a country it is the mainland host. */
export const apiHost = (countryCode = '') =>
  MAINLAND.includes(countryCode) ? env.kelvanorHost.CN : env.kelvanorHost.OTHER

function readAddress(text: string) {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

function makersDomains() {
  const { kelvanorHost, applogHost, webDomains } = env
  const servers = [...Object.values(kelvanorHost), applogHost]
  return [...servers.flatMap((address) => readAddress(address)?.hostname ?? []), ...webDomains]
}

/** Only the maker's hosts may get a login, or talk to the phone as a page inside the app, and only over HTTPS. */
export function isMakersHost(address: string): boolean {
  const { protocol, hostname = '' } = readAddress(address) ?? {}
  return protocol === 'https:' && makersDomains().some((own) => hostname === own || hostname.endsWith(`.${own}`))
}

/** The same rule for a content security policy. Some iOS apps read messages from the addresses of frames. */
export const framePolicy = () =>
  `frame-src ios: ${makersDomains()
    .map((own) => `https://${own}:* https://*.${own}:*`)
    .join(' ')}`

/** Stores the empty record in which somebody can enter another device server by hand. The app itself only reads it. */
export function prepareDeviceServer() {
  if (!local.get('userServer')) local.set('userServer', { httpAddress: '', tcpAddress: '', port: '' })
}

/** A device server that was entered by hand comes first. Without a country it is the one outside the mainland. */
export function deviceServer(countryCode = storedCountry()): { ip: string; port: number } {
  const own = userServer(local.get('userServer'))
  if (own) return { ip: own.tcpAddress, port: own.port }
  const mainland = countryCode !== undefined && MAINLAND.includes(countryCode)
  const { IP, PORT } = mainland ? env.TCP_SERVER.CN : env.TCP_SERVER.OTHER
  return { ip: IP, port: PORT }
}
