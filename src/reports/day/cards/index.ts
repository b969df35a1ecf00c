import { extentOf } from '../../../devices/history/night'
import { DEVICE_TYPE_NONE, DEVICE_TYPE_PHONE, type DeviceKindCode } from '../../../devices/kinds/codes'
import type { NightMeasure, ReportFacts } from '../../../devices/kinds/deviceConfig'
import { getDeviceConfig } from '../../../devices/kinds/registry'
import type { DailyReport } from '../../../platform/server/reportRecords'
import { air } from './air'
import { apnea } from './apnea'
import type { CardMaker, NightCard } from './card'
import { hrv } from './hrv'
import { intensity, movement, turnOver } from './movement'
import { rates } from './rates'
import { sleepCycle } from './sleepCycle'
import { snoring } from './snoring'

/** In the order of the page. */
const makers: Record<NightMeasure, CardMaker> = { apnea, snoring, hrv, rates, turnOver, movement, intensity, air }

/** These need a full night. */
const NEED_SLEEP: NightMeasure[] = ['apnea', 'hrv']

/** The monitor of a night reports its version in parts, such as "02.00.01". They are compared one by one. */
function isLater(version: string, than: string): boolean {
  const [parts, others] = [version, than].map((text) => text.split('.').map(Number.parseFloat))
  const place = parts.findIndex((part, place) => part !== (others[place] ?? 0))
  return parts[place] > (others[place] ?? 0)
}

/** In old nights the phone itself was the monitor. */
const byPhone: ReportFacts = { measures: ['movement'] }
const unknown: ReportFacts = { measures: [] }
const factsOf = (source: DeviceKindCode) =>
  [DEVICE_TYPE_NONE, DEVICE_TYPE_PHONE].includes(source) ? byPhone : (getDeviceConfig(source).report ?? unknown)

/** The cards of a night, depending on what its monitor measures and on the data. */
export function nightCards(report: DailyReport): NightCard[] {
  const { source, firmwareVers = '' } = report.history.summary
  const { measures, deafUntil = '' } = factsOf(source)
  const isFull = extentOf(report.history) === 'full'

  function isReported(measure: NightMeasure) {
    if (!measures.includes(measure) || (!isFull && NEED_SLEEP.includes(measure))) return false
    return measure !== 'apnea' || isLater(firmwareVers, deafUntil)
  }
  const reported = Object.entries(makers).filter(([measure]) => isReported(measure as NightMeasure))
  return [...(isFull ? sleepCycle(report) : []), ...reported.flatMap(([, make]) => make(report))]
}
