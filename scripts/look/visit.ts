import type { PhoneInHand } from '../../tests/phone'

/** Screens of one person, each with the way there from the start of the app. */
export interface Visit {
  /** Login name of somebody who has used the phone before. Without it the phone is new. */
  user?: string
  /** The picture shows all that scrolls, not what a screen holds. */
  whole?: true
  screens: Record<string, (phone: PhoneInHand) => Promise<unknown>>
}
