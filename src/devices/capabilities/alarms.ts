import type { MusicTrack } from '../../platform/server/records'
import type { Outcome } from './outcome'
import type { Setting } from './setting'
import type { Time, Times } from './times'

/** A wake-up time, in words that all lamps share. */
export interface Alarm<Own extends object = object> extends Time<Own> {
  /** It can't be deleted. */
  builtIn?: boolean
  days: number
  light: boolean
  music: boolean
  /** Scent comes with it. */
  aroma?: boolean
  /** The number of the sound. */
  sound: number
  volume: number
  /** It may wake a little earlier, out of a light sleep: by up to so many minutes, where its user can choose that. */
  smart?: boolean
  smartMinutes?: number
  /** How often it comes again when somebody sleeps on; 0 never. */
  snoozes: number
  snoozeMinutes: number
  /** How long it goes on. */
  minutes: number
}

/** What a lamp can wake with, heard before it is chosen. */
export interface AlarmSounds {
  quietest: number
  loudest: number
  /** 1 where nothing is said. */
  step?: number
  /** Nothing when the server doesn't tell. */
  list(): Promise<MusicTrack[] | undefined>
  /** Whoever looks for another one first hears the one that is chosen. */
  playsChosen?: true
  play(sound: number, volume: number): Promise<Outcome>
  stop(): Promise<Outcome>
}

/** What an alarm does once its user has got up: nothing, or it comes again later, or it has done its work. */
export interface GettingUp {
  on: boolean
  way: 'snooze' | 'silence'
}

/** `explained`: its user knows what that is for. Remembered until the device is somebody else's. */
export interface GettingUpSetting extends Setting<GettingUp> {
  explained: boolean
}

export interface Alarms<Own extends object = object> extends Times<Alarm<Own>> {
  /** What its users know them as. */
  called?: 'wakeUp' | 'alarm' | 'clockAlarm'
  /** `snoozeMinutes`: it always comes again, and only the time between can be chosen. */
  offers: ('light' | 'sound' | 'snooze' | 'snoozeMinutes' | 'duration' | 'aroma' | 'smart')[]
  /** Key of the text that explains them, where it isn't that of others. */
  explanation?: string
  sounds?: AlarmSounds
  /** How often a new snooze comes again. */
  snoozes?: number
  /** Which alarms are on once they were changed. Else it is those that ring once: they may have rung already. */
  changeWakes?: 'all' | 'none'
  /** What a new alarm begins with. */
  newAlarm(): Alarm<Own>
  /** Reactive. */
  readonly previewing?: boolean
  /** Shows and plays it on the lamp as it would wake; without one that ends. */
  preview?(alarm?: Alarm<Own>): Promise<Outcome>
  /** Where the device feels its user's head. */
  gettingUp?: GettingUpSetting
}
