import { clockOfNight, extentOf } from '../../devices/history/night'
import { getDeviceConfig } from '../../devices/kinds/registry'
import type { TextKey } from '../../i18n'
import type { LatestNight } from '../../platform/server/latestReports'
import { duration } from '../../ui/texts'

interface Figure {
  value: string
  /** A key of the catalogue. */
  label: TextKey
}

/** The main figures of a night. For a short one it is only the recorded time. */
export function reportFigures(night: LatestNight): Figure[] {
  const { scale, startTime, asleepTime, duration: asleep } = night.analysis
  const { source, recordCount } = night.summary
  /** Empty when the server gives no start time. */
  const span = (label: TextKey, first: number, minutes: number) => {
    const start = startTime + 60 * first
    const value = [start, start + 60 * minutes].map(clockOfNight(night)).join('-')
    return startTime ? [{ value, label }] : []
  }

  if (extentOf(night) === 'full') {
    const score = { value: String(scale), label: 'report_score' } as const
    if (!asleep) return [score]
    return [
      score,
      { value: duration(asleep), label: 'time_asleep' } as const,
      ...span('sleep_period', asleepTime, asleep),
    ]
  }
  const { onPillow } = getDeviceConfig(source).report ?? {}
  return [
    { value: duration(recordCount), label: onPillow ? 'onpillow_duration' : 'bedtime' },
    // The last recorded minute is shown by its start.
    ...span(onPillow ? 'onpillow_time' : 'onbed_time', 0, recordCount - 1),
  ]
}
