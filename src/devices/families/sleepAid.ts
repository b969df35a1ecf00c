import type { MusicAlbum } from '../../platform/server/records'
import type { Outcome } from './outcome'

/** What helps its user to fall asleep, and ends by itself. */
export interface Evening {
  light: boolean
  /** From 0, orange, to 120, red. */
  warmth: number
  /** Percent, at least 1. */
  brightness: number
  music: boolean
  /** The number of the track; 0 where none is known. */
  track: number
  volume: number
  minutes: number
  /** One track again and again, where the device can do that. */
  repeatsOne?: boolean
}

/** Music that a device can play. */
export interface Music {
  loudest: number
  /** A plain list is an album without a name. Nothing when the server doesn't tell. */
  albums(): Promise<MusicAlbum[] | undefined>
}

export interface SleepAid {
  /** Not every lamp has a speaker. */
  music?: Music
  /** Whether a monitor ends it once its user sleeps: then no time is set. */
  endsAsleep?(): Promise<boolean>
  /** Reactive: what it does, or what it last did. */
  readonly now: Evening
  /** All that it has, as it last was. What runs already goes on. */
  begin(): Promise<Outcome>
  set(change: Partial<Evening>): Promise<Outcome>
  /** Its user has left it: from now on it begins like this by itself, too. */
  leave?(): void
}
