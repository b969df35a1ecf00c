import { env } from '../config'
import { local } from '../storage/local'

const MAINLAND = ['', 'CN', '+86']

/** The country of the signed-in account; nothing before the first start board. */
export const storedCountry = () => local.get<{ countryCode?: string }>('userCountry')?.countryCode

/** Without any country the mainland host answers. */
export const apiHost = (countryCode = '') =>
  MAINLAND.includes(countryCode) ? env.kelvanorHost.CN : env.kelvanorHost.OTHER

/** An account may have a device server of its own. Without any country the one outside the mainland answers. */
export function deviceServer(countryCode = storedCountry()): { ip: string; port: number } {
  const own = local.get<{ httpAddress?: string; tcpAddress: string; port: string }>('userServer')
  if (own?.httpAddress) return { ip: own.tcpAddress, port: Number(own.port) }
  const mainland = countryCode !== undefined && MAINLAND.includes(countryCode)
  const { IP, PORT } = mainland ? env.TCP_SERVER.CN : env.TCP_SERVER.OTHER
  return { ip: IP, port: PORT }
}
