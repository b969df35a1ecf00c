import { onForegroundChange } from '../../platform/bridge/phone'
import { type FirmwareProgress, pushListener, type TcpApi, tcp } from '../../platform/kit/tcpApi'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'
import { refreshBoundDeviceList } from '../bound/deviceList'
import { isUpToDate } from '../deviceVersion'

/** `updateStatus` */
const FINISHED = 1
const ABORTED = 2

/** Milliseconds that a device may take to restart with its new firmware. */
const RESTART = 90 * MS_PER_SECOND

/** The percentage that is shown when the device has the whole firmware. */
const FETCHED = 80

/** Whether the device runs this version. It reports its version to the server at each start. */
export async function runsVersion(device: BoundDevice, version: string) {
  await refreshBoundDeviceList()
  return isUpToDate(device, version)
}

/** Updates an attempt by the device's reports, until the device runs the new version. */
export class FirmwareReports {
  /** The percentage that was shown at the first report. */
  private prepared: number | undefined
  private asksVersion = false

  constructor(
    private readonly attempt: Attempt,
    private readonly device: BoundDevice,
    private readonly version: string,
  ) {
    attempt.onEnd(onForegroundChange((isHere) => isHere && this.onReturn()))
  }

  get began() {
    return this.prepared !== undefined
  }

  /** Returns the undo. */
  follow = (client: TcpApi) => {
    const id = client.registerUpdateCallback(
      pushListener(tcp.registerUpdateCallback, this.device, (report) => this.onReport(report)),
    )
    return () => client.unregisterUpdateCallback(id)
  }

  private onReport({ updateStatus, progress }: FirmwareProgress) {
    const { attempt } = this
    if (updateStatus === ABORTED) return attempt.fail('the device aborted the upgrade')
    const finished = updateStatus === FINISHED
    if (attempt.shown.stage === 'restarting' || (!finished && !progress)) return
    if (this.prepared === undefined) attempt.stopClimb()
    this.prepared ??= attempt.shown.percent
    if (finished) this.finish()
    else this.advance(this.prepared + Math.ceil(((FETCHED - this.prepared) * (progress + 1)) / 100))
  }

  /** A locked phone may have missed the last report. */
  private onReturn() {
    this.attempt.limit(RESTART)
    this.awaitVersion()
  }

  private advance(percent: number) {
    const { shown } = this.attempt
    shown.percent = Math.max(shown.percent, percent)
    this.attempt.limit(60 * MS_PER_SECOND)
    if (shown.percent >= FETCHED) this.restart()
  }

  private async finish() {
    this.attempt.limit(RESTART)
    await this.attempt.climbTo(FETCHED, MS_PER_SECOND)
    this.restart()
  }

  private async restart() {
    const { attempt } = this
    attempt.shown.stage = 'restarting'
    attempt.limit(RESTART)
    await attempt.climbTo(99, 1.5 * MS_PER_SECOND)
    this.awaitVersion()
  }

  /** The upgrade has only succeeded once the device reports the new version. */
  private async awaitVersion() {
    if (this.asksVersion) return
    this.asksVersion = true
    const { attempt, device, version } = this
    while (!(await attempt.until(runsVersion(device, version)))) await attempt.wait(3 * MS_PER_SECOND)
    attempt.succeed()
  }
}
