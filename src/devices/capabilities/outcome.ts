import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { Reply } from '../../platform/server/client'

/** The result of a command. */
export type Outcome =
  | 'done'
  /** The device is offline and gets it later. */
  | 'stored'
  /** The device is being set up. */
  | 'refused'
  /** No connection, no answer, or an error without a reason. */
  | 'failed'
  /** The same for an alarm, or another setting that the device follows by itself. It may still follow the old one. */
  | 'unconfirmed'
  /** The server didn't accept it. */
  | 'unsaved'
  /** A newer command has replaced it. */
  | 'dropped'

export const SETTING_UP = 16

/** The device has carried it out, or will do so later. */
export const isAccepted = (outcome: Outcome) => outcome === 'done' || outcome === 'stored'

export function outcomeOf(answer: Result<unknown, KitFailure>): Outcome {
  if (answer.ok) return 'done'
  return answer.code === SETTING_UP ? 'refused' : 'failed'
}

/** For alarms and other settings that the device follows by itself. */
export const orUnconfirmed = (outcome: Outcome): Outcome => (outcome === 'failed' ? 'unconfirmed' : outcome)

/** The server has stored it, as the device is offline. */
const AWAY = 1013

/** For settings that the server passes on to the device. */
export function passedOnOutcome(answer: Reply<unknown>): Outcome {
  if (answer.ok) return 'done'
  return answer.status === AWAY ? 'stored' : 'unsaved'
}

/** For settings that are only stored on the server. */
export const serverOnlyOutcome = (answer: Reply<unknown>): Outcome => (answer.ok ? 'done' : 'unsaved')
