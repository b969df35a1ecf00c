import type { PeriodReport } from '../../../platform/server/periodRecords'
import type { Card } from '../../cards/card'
import type { PeriodKind } from '../kind'
import { apnea } from './apnea'
import { duration } from './duration'
import { efficiency } from './efficiency'
import { hrv } from './hrv'
import { interruptions } from './interruptions'
import { breath, heart } from './rates'
import { regularity } from './regularity'
import { score } from './score'
import { snoring } from './snoring'

/** In the order of the page. */
const makers = [score, duration, efficiency, regularity, interruptions, heart, breath, hrv, snoring, apnea]

/** The cards of a week or a month for which there is data. */
export const periodCards = (report: PeriodReport, kind: PeriodKind): Card[] =>
  makers.flatMap((make) => make(report, kind) ?? [])
