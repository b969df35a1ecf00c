/** A control of the simulated world. The panel beside the phone shows it, and journeys call it. */
export type Control =
  | { kind: 'switch'; name: string; value(): boolean; set(on: boolean): void }
  | { kind: 'choice'; name: string; options: readonly Option[]; value(): string; set(option: string): void }
  | { kind: 'slider'; name: string; min: number; max: number; unit: string; value(): number; set(value: number): void }
  | {
      kind: 'button'
      name: string
      press(): void
      /** The app waits until somebody presses it. The panel then shows it. */
      isAwaited?(): boolean
    }

export interface Option {
  value: string
  name: string
}

/** Something in the person's room: the phone, a lamp, a monitor in the bed. */
export interface Thing {
  name: string
  /** Its current state in a few words: "recording since 22:41". */
  state?(): string
  /** How far a motion bed is raised, in degrees. */
  shape?(): { back: number; legs: number }
  /** The progress of a running action, from 0 to 1. */
  progress?(): number | undefined
  /** Stops it early. */
  stop?(): void
  controls: readonly Control[]
}

/** The route with which the native app opens the page, for example from a push message. */
export interface Entrance {
  route: string
  params: Record<string, string>
}

/** A message to the user outside the app: an e-mail, a text message or a notification. */
export interface Letter {
  /** An e-mail address or a phone number. */
  to: string
  text: string
  at: number
  /** The verification code in the text, for tests that type it in. */
  code?: string
  /** Where the app opens when the user taps the message. */
  opens?: Entrance
}
