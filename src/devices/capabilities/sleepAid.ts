import type { TextKey } from '../../i18n'
import type { MusicAlbum } from '../../platform/server/records'
import type { Outcome } from './outcome'

/** When music ends by itself. */
export interface MusicEnd {
  minutes: number
  /** It ends earlier if the user falls asleep. Not every device offers this. */
  asleep?: boolean
}

/** The minutes that the user can choose for `MusicEnd`. */
export interface EndChoices {
  choices: { minutes: number[] }
}

/** Music to fall asleep to. */
export interface SleepMusic extends MusicEnd {
  music: boolean
  /** The id of the track; 0 if it is unknown. */
  track: number
  volume: number
  /** Repeats one track, if the device can do that. */
  repeatsOne?: boolean
  /** Repeats the whole list, if the device could also stop after the last track. */
  repeatsAll?: boolean
}

/** The same with the light of a lamp. Both end together. */
export interface SleepAidSettings extends SleepMusic {
  light: boolean
  /** From 0, orange, to 120, red. */
  warmth: number
  /** Percent, at least 1. */
  brightness: number
}

/** Music that a device can play. */
export interface Music {
  loudest: number
  /** A list without albums is one album without a name. `undefined` if the server doesn't answer. */
  albums(): Promise<MusicAlbum[] | undefined>
  /** Reactive: a phone plays over the device now, and this music would end that. */
  readonly endsPhone?: boolean
}

export interface SleepAid extends EndChoices {
  /** The key of the text below it. By default it explains when the sleep aid ends. */
  explanation?: TextKey
  /** Not every lamp has a speaker. */
  music?: Music
  /** Whether a monitor ends it when the user falls asleep. Then the user sets no time. */
  endsAsleep?(): Promise<boolean>
  /** Reactive: the current state, or the last known one. */
  readonly state: SleepMusic & Partial<SleepAidSettings>
  /**
   * Starts the sleep aid with the last settings and this change, unless it runs already. `isWanted` is checked just
   * before the command is sent.
   */
  begin(isWanted?: () => boolean, change?: Partial<SleepAidSettings>): Promise<Outcome>
  set(change: Partial<SleepAidSettings>): Promise<Outcome>
  /** Returns the function that lets it continue what it does now, for the rest of its time. See `makeResumable`. */
  pause?(): () => unknown
  /** Call this when the page is left: stores the settings in the device, for when its own key starts the sleep aid. */
  leave?(): void
}
