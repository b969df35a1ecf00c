import type { TcpApi } from '../../platform/kit/tcpApi'
import { done, type Result } from '../../platform/result'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceKindCode } from '../kinds/codes'
import { Link } from './link'

const links = new Map<DeviceKindCode, Link>()

function linkTo({ deviceType }: BoundDevice): Link {
  const link = links.get(deviceType) ?? new Link()
  links.set(deviceType, link)
  return link
}

/**
 * The ways to the devices that are reached over the device server. All devices of a kind share one client, the kit's
 * object for them. A caller names the operations that its kind offers.
 */
export const clientManager = {
  /** The client, whether or not its link is up; nothing when the device server doesn't know the device. */
  getClient: <Client extends TcpApi>(device: BoundDevice) =>
    linkTo(device).getClient(device) as Promise<Client | undefined>,

  /** The client with its link up. `force` opens it and logs in anew even when it is. */
  async connectAndLogin<Client extends TcpApi>(device: BoundDevice, { force = false } = {}): Promise<Result<Client>> {
    const up = await linkTo(device).connect(device, force)
    const client = up && (await this.getClient<Client>(device))
    return client ? done(client) : { ok: false }
  },

  /** Hears each time that the link comes up or goes down from now on. Answers the undo. */
  follow: (device: BoundDevice, hear: (up: boolean) => void) => linkTo(device).follow(hear),

  /** For the log-out: nothing goes out to the device server until somebody connects anew. */
  closeAll() {
    for (const link of links.values()) link.end()
    // The next account may live in another region, behind other nodes.
    links.clear()
  },
}
