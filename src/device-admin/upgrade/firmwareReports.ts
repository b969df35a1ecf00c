import { refreshBoundDeviceList } from '../../devices/bound/boundDeviceList'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { useRoot } from '../../devices/store/root'
import type { FirmwareProgress, TcpApi } from '../../platform/kit/tcpApi'
import type { Upgrade } from './upgrade'

const SECOND = 1000

/** `updateStatus` */
const FINISHED = 1
const BROKEN_OFF = 2

/** The percent at which the device has its firmware and restarts. */
const RESTART = 80

/** Whether the device has told the server that it runs this version. It does so each time that it starts. */
export async function runs({ deviceType }: BoundDevice, version: string) {
  await refreshBoundDeviceList()
  return parseFloat(String(useRoot().getDevice(deviceType)?.deviceVersion)) >= parseFloat(version)
}

/** Leads an upgrade by what the device reports, to the moment when it runs the new version. */
export class FirmwareReports {
  /** The percent that was shown at the first report. */
  private prepared: number | undefined

  constructor(
    private readonly upgrade: Upgrade,
    private readonly device: BoundDevice,
    private readonly version: string,
  ) {}

  get began() {
    return this.prepared !== undefined
  }

  /** Answers the undo. */
  follow(client: TcpApi) {
    const id = client.registerUpdateCallback((report) => {
      if (String(report.deviceId) === String(this.device.deviceId)) this.hear(report)
    })
    return () => client.unregisterUpdateCallback(id)
  }

  private hear({ updateStatus, progress }: FirmwareProgress) {
    const { upgrade } = this
    if (updateStatus === BROKEN_OFF) return upgrade.fail('the device broke it off')
    const finished = updateStatus === FINISHED
    if (upgrade.shown.phase === 'rebooting' || (!finished && !progress)) return
    if (this.prepared === undefined) upgrade.stopClimb()
    this.prepared ??= upgrade.shown.percent
    if (finished) this.finish()
    else this.advance(this.prepared + Math.ceil(((RESTART - this.prepared) * (progress + 1)) / 100))
  }

  private advance(percent: number) {
    const { shown } = this.upgrade
    shown.percent = Math.max(shown.percent, percent)
    this.upgrade.limit(60 * SECOND)
    if (shown.percent >= RESTART) this.restart()
  }

  private async finish() {
    this.upgrade.limit(90 * SECOND)
    await this.upgrade.climbTo(RESTART, SECOND)
    this.restart()
  }

  /** Only its new version proves that the device came back with it. */
  private async restart() {
    const { upgrade, device, version } = this
    upgrade.shown.phase = 'rebooting'
    upgrade.limit(90 * SECOND)
    await upgrade.climbTo(99, 1.5 * SECOND)
    while (!(await upgrade.until(runs(device, version)))) await upgrade.wait(3 * SECOND)
    upgrade.succeed()
  }
}
