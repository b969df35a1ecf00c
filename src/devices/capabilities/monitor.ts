import type { Ref } from 'vue'
import type { Battery } from '../../platform/kit/bluetoothMonitors'
import type { WorkingHours } from '../../platform/server/deviceRecords'
import type { Reading } from '../../store/reading'
import type { Attempt } from '../attempt'
import type { DeviceLink } from '../links/deviceLink'

/** The result of a sync. */
export type NightEnd =
  /** The server has a new report. */
  | 'brought'
  /** The server has the night, but made no report of it. */
  | 'noReport'
  /** The monitor has no night that the server lacks, and isn't recording one. */
  | 'nothingNew'
  /** The monitor has ended the night, and the server doesn't have it yet. */
  | 'onTheWay'
  | 'tooShort'
  /** The monitor has given no night. It may have recorded a short one, which it drops. */
  | 'noNight'
  /** The recording goes on: the user has asked for the night too long ago. */
  | 'tooLate'
  | 'monitorAway'
  | 'serverAway'

/** The sensors on one side of a bed. */
export interface SideState {
  /** The motion sensor doesn't work. */
  isBroken: boolean
  /** The microphone doesn't work. */
  isDeaf: boolean
}

interface SyncOptions {
  /**
   * Also ends the recording, always on the user's own side. This is the default, and monitors on Wi-Fi always do it.
   */
  endsNight?: boolean
  /** Milliseconds to wait for a monitor that uploads its night by itself. */
  timeout?: number
}

/**
 * A sleep monitor, whether it is reached over the device server or over Bluetooth. Sides of the bed: 0 left, 1 right.
 */
export interface Monitor {
  readonly link: DeviceLink
  /**
   * Calls `listener` about once a second with what the monitor measures on a side, or `fail` if the monitor refuses
   * that. Returns the function that ends this.
   */
  followLive(side: number, listener: (reading: Reading) => void, fail?: () => void): () => void
  /**
   * When the recording of a side began, in epoch seconds; 0 if there is none, `undefined` if the monitor doesn't tell.
   */
  recordingSince(side: number): Promise<number | undefined>
  /** Syncs the monitor's nights with the server. */
  bringNights(attempt: Attempt, shownSide: number, options?: SyncOptions): Promise<NightEnd>
  /** Calls `listener` when the monitor has uploaded a night by itself. Returns the function that ends this. */
  followNights?(listener: () => void): () => void
  /** Left and right; `undefined` until the bed has answered. */
  readonly sideStates?: Readonly<Ref<SideState[]>>
  /** `undefined` until the monitor has answered, `null` if it doesn't. */
  readonly battery?: Readonly<Ref<Battery | null | undefined>>
  /** Asks for `battery`, and keeps it up to date. Returns the function that ends this. */
  followBattery?(): () => void
  /** For monitors that work in certain hours. Returns whether the monitor has accepted them. */
  setHours?(hours: WorkingHours): Promise<boolean>
  /** The start times of nights that the monitor hasn't given to a phone yet. They are uploaded automatically. */
  waitingNights?(): Promise<number[] | undefined>
}
