import type { PhoneInHand } from '../../tests/phone'

type Way = (phone: PhoneInHand) => Promise<unknown>

/** What one person looks at with a phone of their own. */
export interface Visit {
  /** Login name of somebody who has used the phone before. Without it the phone is new. */
  user?: string
  /** The picture shows all that scrolls, not what a screen holds. */
  whole?: boolean
  /** One screen after the other, each with the way there from the one before. The first way begins at the start of the app. */
  walk?: Record<string, Way>
  /** Screens from which no way leads on, each with the way there from the start of the app. */
  screens?: Record<string, Way>
}
