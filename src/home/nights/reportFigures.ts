import { extentOf } from '../../devices/history/night'
import { getDeviceConfig } from '../../devices/kinds/registry'
import type { LatestNight } from '../../platform/server/latestReports'
import { clockAt } from '../../platform/time/timeOfDay'
import { duration } from '../../ui/texts'

interface Figure {
  value: string
  /** A key of the catalogue. */
  label: string
}

/** What a night comes to, at a glance. A short one has no sleep to judge: it only tells when the monitor was on. */
export function reportFigures(night: LatestNight): Figure[] {
  const { scale, startTime, asleepTime, duration: asleep } = night.analysis
  const { source, timezone, recordCount } = night.summary
  const span = (start: number, minutes: number) =>
    [start, start + 60 * minutes].map((time) => clockAt(time, timezone)).join('-')

  if (extentOf(night) === 'full') {
    return [
      { value: String(scale), label: 'report_score' },
      { value: duration(asleep), label: 'time_asleep' },
      { value: span(startTime + 60 * asleepTime, asleep), label: 'sleep_period' },
    ]
  }
  const { onPillow } = getDeviceConfig(source).report ?? {}
  return [
    { value: duration(recordCount), label: onPillow ? 'onpillow_duration' : 'bedtime' },
    // The last minute on record is shown by its beginning.
    { value: span(startTime, recordCount - 1), label: onPillow ? 'onpillow_time' : 'onbed_time' },
  ]
}
