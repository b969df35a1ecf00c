import type { TextKey } from '../../i18n'
import type { MusicTrack } from '../../platform/server/records'
import type { Outcome } from './outcome'
import type { Setting } from './setting'
import type { Time, Times } from './times'

/** An alarm. All devices with alarms use this form. */
export interface Alarm<Own extends object = object> extends Time<Own> {
  /** The user can't delete it. */
  builtIn?: boolean
  days: number
  light: boolean
  music: boolean
  /** It also starts the scent. */
  aroma?: boolean
  /** The id of the sound. */
  sound: number
  volume: number
  /**
   * It may ring up to `smartMinutes` earlier, when the user sleeps lightly. Not every device lets the user set the
   * minutes.
   */
  smart?: boolean
  smartMinutes?: number
  /** How often it rings again if it isn't stopped; 0 is never. */
  snoozes: number
  snoozeMinutes: number
  /** How many minutes it lasts if nobody stops it. Only some lamps let the user choose that. */
  lasts?: number
}

/** The sounds for alarms. The device plays one while the user chooses. */
export interface AlarmSounds {
  quietest: number
  loudest: number
  /** The step between two volumes; 1 by default. */
  step?: number
  /** `undefined` if the server doesn't answer. */
  list(): Promise<MusicTrack[] | undefined>
  /** The page plays the current sound when it opens. */
  playsChosen?: true
  /** Plays it from its start, also if it is playing already. */
  play(sound: number, volume: number): Promise<Outcome>
  /** Changes the volume of the sound that is playing. */
  setVolume(sound: number, volume: number): Promise<Outcome>
  stop(): Promise<Outcome>
}

/** What happens to a ringing alarm when the user leaves the pillow: nothing (`on` is false), it snoozes, or it ends. */
export interface GettingUp {
  on: boolean
  action: 'snooze' | 'silence'
}

/** `explained`: the user has read what this setting does. Stored until the device is removed. */
export interface GettingUpSetting extends Setting<GettingUp> {
  explained: boolean
}

export interface Alarms<Own extends object = object> extends Times<Alarm<Own>> {
  /** Which word the texts use for these alarms. */
  called?: 'wakeUp' | 'alarm' | 'clockAlarm'
  /** What the user can switch on and off. */
  offers: ('light' | 'sound' | 'snooze' | 'aroma' | 'smart')[]
  /** The minutes that the user can choose. What is missing can't be set. */
  choices: { lasts?: number[]; snoozeMinutes?: number[]; smartMinutes?: number[] }
  /** The key of the explanation, if it differs from the usual one. */
  explanation?: TextKey
  sounds?: AlarmSounds
  /** How often an alarm rings again once snooze is switched on. */
  snoozes?: number
  /**
   * Which alarms are switched on when they are edited. By default only those that ring once, since they may have rung
   * already.
   */
  changeWakes?: 'all' | 'none'
  /** A new alarm with its default values. */
  newAlarm(): Alarm<Own>
  /** Reactive. */
  readonly previewing?: boolean
  /** Lets the device show and play the alarm. Without an argument it ends the preview. */
  preview?(alarm?: Alarm<Own>): Promise<Outcome>
  /** Only for devices that notice when the user gets up. */
  gettingUp?: GettingUpSetting
}
