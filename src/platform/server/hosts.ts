import { env } from '../config'
import { id, number, record, text } from '../read'
import { local } from '../storage/local'

const MAINLAND = ['', 'CN', '+86']

const userCountry = record({}, { countryCode: text })
const userServer = record({ httpAddress: id, tcpAddress: id, port: number })

/** The country of the signed-in account; nothing before the first start board. */
export const storedCountry = () => userCountry(local.get('userCountry'))?.countryCode

/** Without any country the mainland host answers. */
export const apiHost = (countryCode = '') =>
  MAINLAND.includes(countryCode) ? env.kelvanorHost.CN : env.kelvanorHost.OTHER

function readAddress(text: string) {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/** Only they may learn of a login, or speak to the phone from within the app. On the way there nobody listens. */
export function isMakers(address: string): boolean {
  const { kelvanorHost, applogHost, webDomains } = env
  const own = [...Object.values(kelvanorHost), applogHost].map((host) => readAddress(host)?.hostname).concat(webDomains)
  const { protocol, hostname = '' } = readAddress(address) ?? {}
  return protocol === 'https:' && own.some((domain) => hostname === domain || hostname.endsWith(`.${domain}`))
}

/** An account may have a device server of its own. Without any country the one outside the mainland answers. */
export function deviceServer(countryCode = storedCountry()): { ip: string; port: number } {
  const own = userServer(local.get('userServer'))
  if (own) return { ip: own.tcpAddress, port: own.port }
  const mainland = countryCode !== undefined && MAINLAND.includes(countryCode)
  const { IP, PORT } = mainland ? env.TCP_SERVER.CN : env.TCP_SERVER.OTHER
  return { ip: IP, port: PORT }
}
