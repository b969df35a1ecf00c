import type { Ref } from 'vue'
import type { Battery } from '../../platform/kit/bluetoothMonitors'
import type { WorkingHours } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'
import type { DeviceLink } from '../links/deviceLink'
import type { Reading } from '../store/reading'

/**
 * What became of the user's nights. `brought`: the server has a report that it didn't have before. `noReport`: it has the
 * night, but no report came of it. `onTheWay`: the monitor has ended the night, and the server doesn't have it yet.
 */
export type NightEnd = 'brought' | 'noReport' | 'onTheWay' | 'tooShort' | 'monitorAway' | 'serverAway'

/** What a bed tells of its sensors on one side. */
export interface SideState {
  /** It feels nobody. */
  isBroken: boolean
  /** It hears no snoring. */
  isDeaf: boolean
}

/**
 * The way to the monitor that the home page shows. Kinds are reached over the device server or over Bluetooth; the page
 * doesn't know which. A bed side is 0 left, 1 right.
 */
export interface Monitor {
  readonly link: DeviceLink
  /** Hears about once a second what the monitor measures on a side, whenever it is connected. Answers the undo. */
  followLive(side: number, hear: (reading: Reading) => void): () => void
  /** Since when a side is being recorded, in epoch seconds; 0 when it isn't, and when the monitor doesn't say. */
  recordingSince(side: number): Promise<number>
  /** Ends the user's own night, whatever side is shown, and brings what the monitor holds to the server. */
  bringNights(attempt: Attempt, shownSide: number, endsNight?: boolean): Promise<NightEnd>
  /** Hears each time that the monitor has brought a night to the server by itself, however late. Answers the undo. */
  followNights?(hear: () => void): () => void
  /** Left and right; nothing until the bed has told. */
  readonly sideStates?: Readonly<Ref<SideState[]>>
  /** Of a monitor that runs on one; nothing until it has told. */
  readonly battery?: Readonly<Ref<Battery | undefined>>
  /** Keeps it up to date for as long as somebody looks. Answers the undo. */
  followBattery?(): () => void
  /** Sets when it works, where it doesn't always. Tells whether it has taken that. */
  setHours?(hours: WorkingHours): Promise<boolean>
  /** Starts of the nights that wait for a phone, where the monitor can tell. They come by themselves. */
  waitingNights?(): Promise<number[] | undefined>
}
