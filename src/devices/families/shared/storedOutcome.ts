import type { Reply } from '../../../platform/server/client'
import type { Outcome } from '../outcome'

/** The server has it, and the device is away. */
const AWAY = 1013

/** What became of something that the server passes on to a device. */
export function storedOutcome(answer: Reply<unknown>): Outcome {
  if (answer.ok) return 'done'
  return answer.status === AWAY ? 'stored' : 'failed'
}

/** What became of something that the server only keeps. */
export const keptOutcome = (answer: Reply<unknown>): Outcome => (answer.ok ? 'done' : 'unsaved')
