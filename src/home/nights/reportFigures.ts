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
  /** None where the server doesn't tell when the night began. */
  const span = (label: string, first: number, minutes: number) => {
    const start = startTime + 60 * first
    const value = [start, start + 60 * minutes].map((time) => clockAt(time, timezone)).join('-')
    return startTime ? [{ value, label }] : []
  }

  if (extentOf(night) === 'full') {
    const score = { value: String(scale), label: 'report_score' }
    if (!asleep) return [score]
    return [score, { value: duration(asleep), label: 'time_asleep' }, ...span('sleep_period', asleepTime, asleep)]
  }
  const { onPillow } = getDeviceConfig(source).report ?? {}
  return [
    { value: duration(recordCount), label: onPillow ? 'onpillow_duration' : 'bedtime' },
    // The last minute on record is shown by its beginning.
    ...span(onPillow ? 'onpillow_time' : 'onbed_time', 0, recordCount - 1),
  ]
}
