import type { Due } from './agenda'
import type { Room, UploadedNight } from './night'
import { newSleeper, type Sleeper } from './sleeper'

export type MonitorEvent =
  'sleeper moves' | 'bed stays empty' | 'nights are uploaded' | 'network is joined' | 'server is reached'

export interface Side {
  sleeper: Sleeper
  /** 0 while nothing is recorded. */
  collectingSince: number
  /** Falling asleep is told once a night. */
  toldAsleep: boolean
}

/** What a monitor is and holds, as plain data. */
export interface MonitorState {
  deviceId: string
  /** The serial number. */
  deviceName: string
  deviceType: number
  version: string
  room: Room
  powered: boolean
  online: boolean
  sides: Side[]
  /** Recorded, but not yet with the server. */
  nights: { side: number; night: UploadedNight }[]
  due: Due<MonitorEvent>[]
}

export type Identity = Pick<MonitorState, 'deviceId' | 'deviceName' | 'deviceType' | 'version'>

/** By night somebody is in bed already, and the monitor has recorded since then. */
function newSide(seed: number, now: number): Side {
  const sleeper = newSleeper(seed, now)
  const [{ at, place }] = sleeper.moves
  return {
    sleeper,
    collectingSince: place === 'away' ? 0 : at,
    toldAsleep: sleeper.moves.some((move) => move.place === 'asleep'),
  }
}

/** A monitor that has stood in its room for a while. */
export const newMonitor = (identity: Identity, sides: 1 | 2, now: number): MonitorState => ({
  ...identity,
  room: { temperature: 22.4, humidity: 48 },
  powered: true,
  online: true,
  sides: Array.from({ length: sides }, (_, side) => newSide(Number(identity.deviceId) + side, now)),
  nights: [],
  due: [],
})
