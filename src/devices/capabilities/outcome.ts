import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { Reply } from '../../platform/server/client'

/**
 * What became of something that a device was told. `stored`: it is away, and gets it later. `refused`: it is being set
 * up. `failed`: no answer, no link, or a no without a reason. `unheard`: the same where it matters so much that its user
 * should learn how to reach it. `unsaved`: the server didn't take it. `dropped`: it was never sent, or doesn't matter any
 * more, for its user has wanted something else since.
 */
export type Outcome = 'done' | 'stored' | 'refused' | 'failed' | 'unheard' | 'unsaved' | 'dropped'

export const SETTING_UP = 16

export function outcomeOf(answer: Result<unknown, KitFailure>): Outcome {
  if (answer.ok) return 'done'
  return answer.code === SETTING_UP ? 'refused' : 'failed'
}

/** What matters at night is explained with more than a word. */
export const orHelp = (outcome: Outcome): Outcome => (outcome === 'failed' ? 'unheard' : outcome)

/** The server has it, and the device is away. */
const AWAY = 1013

/** What became of something that the server passes on to a device. */
export function storedOutcome(answer: Reply<unknown>): Outcome {
  if (answer.ok) return 'done'
  return answer.status === AWAY ? 'stored' : 'failed'
}

/** What became of something that the server only keeps. */
export const keptOutcome = (answer: Reply<unknown>): Outcome => (answer.ok ? 'done' : 'unsaved')
