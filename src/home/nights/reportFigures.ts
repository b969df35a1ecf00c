import { extentOf, minuteClock, sleepOf } from '../../devices/history/night'
import { getDeviceConfig } from '../../devices/kinds/registry'
import type { TextKey } from '../../i18n'
import type { Night } from '../../platform/server/latestReports'
import { duration } from '../../ui/texts'

interface Figure {
  value: string
  /** A key of the catalogue. */
  label: TextKey
}

/** The main figures of a night. For a short one it is only the recorded time. */
export function reportFigures(night: Night): Figure[] {
  const { scale, startTime } = night.analysis
  const { source, recordCount } = night.summary
  /** Empty when the server gives no start time. */
  const span = (label: TextKey, ...minutes: number[]) => {
    const value = minutes.map(minuteClock(night)).join('-')
    return startTime ? [{ value, label }] : []
  }

  if (extentOf(night) === 'full') {
    const { length, asleep, up } = sleepOf(night)
    return [
      { value: String(scale), label: 'report_score' },
      ...(length ? [{ value: duration(length), label: 'time_asleep' } as const] : []),
      ...(asleep !== undefined && up ? span('sleep_period', asleep, up) : []),
    ]
  }
  const { onPillow } = getDeviceConfig(source).report ?? {}
  return [
    { value: duration(recordCount), label: onPillow ? 'onpillow_duration' : 'bedtime' },
    // The last recorded minute is shown by its start.
    ...span(onPillow ? 'onpillow_time' : 'onbed_time', 0, recordCount - 1),
  ]
}
