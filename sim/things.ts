/** What a person can do with a hand: the panel beside the phone draws it, a journey calls it. */
export type Control =
  | { kind: 'switch'; name: string; value(): boolean; set(on: boolean): void }
  | { kind: 'choice'; name: string; options: readonly Option[]; value(): string; set(option: string): void }
  | { kind: 'slider'; name: string; min: number; max: number; unit: string; value(): number; set(value: number): void }
  | { kind: 'button'; name: string; press(): void }

export interface Option {
  value: string
  name: string
}

/** Something in the person's room: the phone, a lamp, a monitor in the bed. */
export interface Thing {
  name: string
  /** How it is just now, in a few words: "recording since 22:41". */
  state?(): string
  /** Of a bed that moves: how far it is raised, in degrees. */
  shape?(): { back: number; legs: number }
  /** While something is under way: how far it is, from 0 to 1. */
  progress?(): number | undefined
  controls: readonly Control[]
}

/** Where the native app opens the page when it isn't started by hand: a push message, say. */
export interface Entrance {
  route: string
  params: Record<string, string>
}

/** What reached the person outside the app's own screens: an e-mail, a text message or a notification. */
export interface Letter {
  /** An e-mail address or a phone number. */
  to: string
  text: string
  at: number
  /** The one in the text, for whoever types it in. */
  code?: string
  /** Where the phone opens the app when somebody taps it. */
  opens?: Entrance
}
