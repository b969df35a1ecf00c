import type { PhoneInHand } from '../../tests/phone'

type Open = (phone: PhoneInHand) => Promise<unknown>

/** Screens that are examined with the same phone. */
export interface Visit {
  /** The login name of the phone's user. Without it the phone is new. */
  user?: string
  /** The picture shows the whole page, not only the part that fits on the screen. */
  whole?: boolean
  /**
   * Screens that follow each other. Each function opens its screen from the one before, the first from the start of the
   * app.
   */
  walk?: Record<string, Open>
  /** Single screens. Each function opens its screen from the start of the app, with a new phone. */
  screens?: Record<string, Open>
}
