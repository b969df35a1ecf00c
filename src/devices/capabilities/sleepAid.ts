import type { MusicAlbum } from '../../platform/server/records'
import type { Outcome } from './outcome'

/** When music ends by itself. */
export interface MusicEnd {
  minutes: number
  /** Sooner, once its user sleeps; where that can be chosen. */
  asleep?: boolean
}

/** Music that its user falls asleep to. */
export interface Lullaby extends MusicEnd {
  music: boolean
  /** The number of the track; 0 where none is known. */
  track: number
  volume: number
  /** One track again and again, where the device can do that. */
  repeatsOne?: boolean
  /** All tracks again and again, where it could also end after the last one. */
  repeatsAll?: boolean
}

/** With the light of a lamp, which ends with it. */
export interface Evening extends Lullaby {
  light: boolean
  /** From 0, orange, to 120, red. */
  warmth: number
  /** Percent, at least 1. */
  brightness: number
}

/** Music that a device can play. */
export interface Music {
  loudest: number
  /** A plain list is an album without a name. Nothing when the server doesn't tell. */
  albums(): Promise<MusicAlbum[] | undefined>
  /** Reactive: what a phone plays over the device now would end. */
  readonly endsPhone?: boolean
}

export interface SleepAid {
  /** Key of the text that says when it ends, where it isn't that of others. */
  explanation?: string
  /** Not every lamp has a speaker. */
  music?: Music
  /** Whether a monitor ends it once its user sleeps: then no time is set. */
  endsAsleep?(): Promise<boolean>
  /** Reactive: what it does, or what it last did. */
  readonly state: Lullaby & Partial<Evening>
  /** All that it has, as it last was. What runs already goes on. Before anything starts it asks whether that is still wanted. */
  begin(isWanted?: () => boolean): Promise<Outcome>
  set(change: Partial<Evening>): Promise<Outcome>
  /** Its user has left it: from now on it begins like this by itself, too. */
  leave?(): void
}
