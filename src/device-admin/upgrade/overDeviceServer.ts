import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { isMonitorDevice } from '../../devices/kinds/registry'
import { addressOf, sideOf } from '../../devices/links/address'
import { clientManager } from '../../devices/links/clientManager'
import { followOnline } from '../../devices/links/online'
import { ask } from '../../platform/kit/kit'
import type { MonitorTcpApi } from '../../platform/kit/monitorTcpApi'
import type { TcpApi } from '../../platform/kit/tcpApi'
import { FirmwareReports, runs } from './firmwareReports'
import type { Upgrade, UpgradeRoad } from './upgrade'

const SECOND = 1000
const ONLINE = 1

/** Asks for the device's reports, which go to whoever asked on this connection. */
async function attend(client: TcpApi, device: BoundDevice) {
  for (let tries = 0; tries < 3; tries++) {
    if ((await ask(client, 'attendDeviceNetwork', addressOf(device))).ok) return true
  }
  return false
}

/** A device that is away has half a minute to come back. */
async function isOnline(upgrade: Upgrade, client: TcpApi, device: BoundDevice) {
  let back = false
  upgrade.onEnd(
    followOnline(client, device, (online) => {
      back = online
    }),
  )
  const answer = await upgrade.until(ask(client, 'getDeviceOnlineStatus', addressOf(device)))
  if (!answer.ok) return false
  const { deviceId, onlineStatus } = answer.data
  if (String(deviceId) === String(device.deviceId) && onlineStatus === ONLINE) return true
  await upgrade.wait(30 * SECOND)
  return back
}

function order(client: MonitorTcpApi, device: BoundDevice, version: string) {
  const { deviceId, deviceType, leftRight = 0 } = device
  // A monitor takes no firmware while it sends live data. Lamps have none.
  if (isMonitorDevice(deviceType)) ask(client, 'stopRealData', sideOf(device, leftRight))
  return ask(client, 'updateFireware', {
    networkDeviceId: deviceId,
    upgradeDeviceId: deviceId,
    upgradeDeviceType: deviceType,
    subVersion: 0,
    hardType: 3,
    hardVersion: Math.round(parseFloat(version) * 100),
  })
}

/** Devices on Wi-Fi are only told that there is a firmware. They fetch it by themselves. */
async function bring(upgrade: Upgrade, device: BoundDevice, version: string) {
  upgrade.climbTo(30, 1.5 * SECOND)
  upgrade.limit(60 * SECOND)
  // An earlier try may have come to a good end out of the phone's sight.
  if (await upgrade.until(runs(device, version))) return upgrade.succeed()

  const link = await upgrade.until(clientManager.connectAndLogin<MonitorTcpApi>(device))
  if (!link.ok) return upgrade.fail('no connection to the device server')
  const client = link.data
  if (!(await upgrade.until(attend(client, device)))) return upgrade.fail('the reports are refused')
  upgrade.onEnd(clientManager.follow(device, (up) => up && attend(client, device)))
  const reports = new FirmwareReports(upgrade, device, version)
  upgrade.onEnd(reports.follow(client))

  upgrade.limit(60 * SECOND)
  if (!(await isOnline(upgrade, client, device))) return upgrade.fail('the device is offline')
  await upgrade.wait(10 * SECOND)
  await upgrade.until(order(client, device, version))
  // Whatever the answer says: a device that is at it already refuses the order, and reports.
  if (!reports.began) upgrade.limit(30 * SECOND)
}

export const overDeviceServer: UpgradeRoad = {
  texts: { preparing: ['r600_upgrading', 'no_exit_upgrade'], failed: 'vey1_update_fail1' },
  bring,
}
