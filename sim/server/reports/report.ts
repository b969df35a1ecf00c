import type { UploadedNight } from '../../sleepers/night'
import { type Analysis, analyse } from './analysis'
import { type Story, tell } from './stories'

/** A night and what the server finds in it, looked for when somebody asks. */
export class Report {
  private told?: UploadedNight
  private found?: Analysis

  constructor(private readonly source: Story | UploadedNight) {}

  get night(): UploadedNight {
    this.told ??= 'summary' in this.source ? this.source : tell(this.source)
    return this.told
  }

  get analysis(): Analysis {
    this.found ??= analyse(this.night)
    return this.found
  }

  get startTime(): number {
    return this.night.summary.startTime
  }

  /** Other nights are shown in short, and count for no week. */
  get isFull(): boolean {
    const { errorCode, scale } = this.analysis
    return this.night.summary.recordCount >= 180 && errorCode === 0 && scale > 0
  }
}
