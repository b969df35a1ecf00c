import type { TcpApi } from '../../platform/kit/tcpApi'
import type { Attempt } from '../attempt'
import type { FirmwareUpdate } from '../capabilities/firmware'
import type { BoundDevice } from '../kinds/boundDevice'
import type { ServerLink } from '../links/overDeviceServer'
import { FirmwareReports, runs } from './firmwareReports'

const SECOND = 1000

type Link = Pick<ServerLink<TcpApi>, 'state' | 'connect' | 'ask' | 'whileConnected'>

/** A device that is away has half a minute to come back. */
async function isConnected(attempt: Attempt, link: Link) {
  if (await attempt.until(link.connect())) return true
  await attempt.wait(30 * SECOND)
  return link.state === 'connected'
}

const order = (link: Link, { deviceId, deviceType }: BoundDevice, version: string) =>
  link.ask('updateFireware', {
    networkDeviceId: deviceId,
    upgradeDeviceId: deviceId,
    upgradeDeviceType: deviceType,
    subVersion: 0,
    hardType: 3,
    hardVersion: Math.round(parseFloat(version) * 100),
  })

/** Devices on Wi-Fi are only told that there is a firmware. They fetch it by themselves. */
export const byInternet =
  (
    link: Link,
    device: BoundDevice,
    /** Ends what the device would refuse the order for. */
    clearUp = () => {},
  ): FirmwareUpdate =>
  async (attempt, { devVer: version }) => {
    attempt.climbTo(30, 1.5 * SECOND)
    attempt.limit(60 * SECOND)
    // An earlier try may have come to a good end out of the phone's sight.
    if (await attempt.until(runs(device, version))) return attempt.succeed()
    if (!(await isConnected(attempt, link))) return attempt.fail('the device is offline')
    const reports = new FirmwareReports(attempt, device, version)
    attempt.onEnd(link.whileConnected(reports.follow))
    attempt.limit(60 * SECOND)
    await attempt.wait(10 * SECOND)
    clearUp()
    await attempt.until(order(link, device, version))
    // Whatever the answer says: a device that is at it already refuses the order, and reports.
    if (!reports.began) attempt.limit(30 * SECOND)
  }
