import type { Identity, Model } from '../../models'
import type { Room, UploadedNight } from '../../sleepers/night'
import { newSleeper, type Sleeper } from '../../sleepers/sleeper'
import type { Due } from '../agenda'
import { type DeviceState, newDevice } from '../device'

export type MonitorEvent = 'sleeper moves' | 'bed stays empty' | 'nights are uploaded' | 'work begins or ends'

export interface Side {
  sleeper: Sleeper
  /** 0 while nothing is recorded. */
  collectingSince: number
  /** Falling asleep is told once a night. */
  toldAsleep: boolean
  /** The sensor's cable is plugged in. */
  sensor: boolean
}

/** What a monitor is and holds, as plain data. */
export interface MonitorState extends DeviceState {
  room: Room
  sides: Side[]
  /** Recorded, but not yet with the server. */
  nights: { side: number; night: UploadedNight }[]
  due: Due<MonitorEvent>[]
}

/** By night somebody is in bed already, and the monitor has recorded since then. */
function newSide(seed: number, now: number): Side {
  const sleeper = newSleeper(seed, now)
  const [{ at, place }] = sleeper.moves
  return {
    sleeper,
    collectingSince: place === 'away' ? 0 : at,
    toldAsleep: sleeper.moves.some((move) => move.place === 'asleep'),
    sensor: true,
  }
}

export const newMonitor = (identity: Identity, model: Model, now: number): MonitorState => ({
  ...newDevice(identity, model),
  room: { temperature: 22.4, humidity: 48 },
  sides: Array.from({ length: model.sides ?? 1 }, (_, side) => newSide(Number(identity.deviceId) + side, now)),
  nights: [],
  due: [],
})
