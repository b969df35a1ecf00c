import type { Identity, Model } from '../../models'
import type { Room, UploadedNight } from '../../sleepers/night'
import { newSleeper, type Sleeper } from '../../sleepers/sleeper'
import type { Due } from '../agenda'
import { type DeviceState, newDevice } from '../device'

export type MonitorEvent = 'sleeper moves' | 'bed stays empty' | 'nights are uploaded' | 'work begins or ends'

export interface Side {
  sleeper: Sleeper
  /** When the recording began. 0: it isn't recording. */
  collectingSince: number
  /** It has reported that the sleeper has fallen asleep. It does that once a night. */
  toldAsleep: boolean
  /** The sensor's cable is plugged in. */
  sensor: boolean
}

/** The state of a monitor, as plain data. */
export interface MonitorState extends DeviceState {
  room: Room
  sides: Side[]
  /** Recorded nights that are not uploaded yet. */
  nights: { side: number; night: UploadedNight }[]
  due: Due<MonitorEvent>[]
}

/** In a world that starts at night, the sleeper is in bed already and the monitor is recording. */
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
