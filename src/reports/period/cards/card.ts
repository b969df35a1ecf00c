import { type TextKey, t } from '../../../i18n'
import type { PeriodReport } from '../../../platform/server/periodRecords'
import type { Card, Grade } from '../../cards/card'
import type { PeriodKind } from '../kind'

/** Makes the card of a subject. `undefined` if the period has no data for it. */
export type CardMaker = (report: PeriodReport, kind: PeriodKind) => Card | undefined

/** The text and the colour for a grade of the server. */
export function graded<Word extends string>(
  grades: Record<Word, { word: TextKey; colour: string }>,
  evaluate?: Word,
): Grade | undefined {
  const grade = evaluate && grades[evaluate]
  return grade && { text: t(grade.word), colour: grade.colour }
}
