import type { UploadedNight } from '../../sleepers/night'
import { type Analysis, analyse } from './analysis'
import { nightOf, type Story } from './stories'

/** A night and its analysis. Both are computed on first use. */
export class Report {
  private told?: UploadedNight
  private found?: Analysis

  constructor(private readonly source: Story | UploadedNight) {}

  get night(): UploadedNight {
    this.told ??= 'summary' in this.source ? this.source : nightOf(this.source)
    return this.told
  }

  get analysis(): Analysis {
    this.found ??= analyse(this.night)
    return this.found
  }

  get startTime(): number {
    return this.night.summary.startTime
  }

  /**
   * What the clock in the bedroom shows some minutes after the start of the night, in minutes since 1970. Between two
   * nights the clocks may change, so each night has a time zone of its own.
   */
  clockAt(minute: number): number {
    const { startTime, timezone } = this.night.summary
    return Math.floor((startTime + timezone) / 60) + minute
  }

  /** The app shows other nights in short, and they don't count for a week or month. */
  get isFull(): boolean {
    const { errorCode, scale } = this.analysis
    return this.night.summary.recordCount >= 180 && errorCode === 0 && scale > 0
  }
}
