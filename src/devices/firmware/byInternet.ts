import type { TcpApi } from '../../platform/kit/tcpApi'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Moment } from '../../platform/time/moment'
import { MS_PER_SECOND } from '../../platform/time/units'
import { versionInHundredths } from '../../platform/versionNumber'
import type { Attempt } from '../attempt'
import type { FirmwareUpdate } from '../capabilities/firmware'
import type { ServerConnection } from '../links/overDeviceServer'
import { FirmwareReports, runsVersion } from './firmwareReports'

type Link = Pick<ServerConnection<TcpApi>, 'state' | 'connect' | 'ask' | 'whileConnected'>

/** Connects. A device that is offline gets half a minute to come back. */
async function reach(attempt: Attempt, link: Link) {
  if (await attempt.until(link.connect())) return true
  await attempt.timeout(30 * MS_PER_SECOND)
  return link.state === 'connected'
}

const order = (link: Link, { deviceId, deviceType }: BoundDevice, version: string, isInTime: Moment) =>
  link.ask('updateFireware', {
    isInTime,
    networkDeviceId: deviceId,
    upgradeDeviceId: deviceId,
    upgradeDeviceType: deviceType,
    subVersion: 0,
    hardType: 3,
    hardVersion: versionInHundredths(version),
  })

/** Devices on Wi-Fi are only told about new firmware. They download it themselves. */
export const byInternet =
  (
    link: Link,
    device: BoundDevice,
    /** Stops tasks during which the device would refuse the order. */
    clearUp = () => {},
  ): FirmwareUpdate =>
  async (attempt, { devVer: version }) => {
    attempt.climbTo(30, 1.5 * MS_PER_SECOND)
    attempt.limit(60 * MS_PER_SECOND)
    // An earlier attempt may have ended well while the phone was offline.
    if (await attempt.until(runsVersion(device, version))) return attempt.succeed()
    if (!(await reach(attempt, link))) return attempt.fail('the device is offline')
    const reports = new FirmwareReports(attempt, device, version)
    attempt.onEnd(link.whileConnected(reports.follow))
    attempt.limit(60 * MS_PER_SECOND)
    // Earlier versions of the app give the device this time, too.
    await attempt.wait(10 * MS_PER_SECOND)
    clearUp()
    await attempt.until(order(link, device, version, attempt.isInTime))
    // The answer doesn't matter: a device that is already upgrading refuses the order, but sends reports.
    if (!reports.began) attempt.limit(30 * MS_PER_SECOND)
  }
