/*
 * Chooses how the family of a device model is simulated. `twinOf` looks up the model's `twin` and
 * returns a record with a function that makes the first state, the class that plays a device from
 * that state, and, where there is one, a function that makes its card. The state comes first and
 * then goes to the class of the same record. A model without a `twin` gets a plain `Device` and no
 * card.
 */
import type { Identity, Model } from '../models'
import type { OwnCard } from './card'
import { Device, type DeviceState, type Home, newDevice } from './device'

import { AromaLight, newAromaLight } from './lamps/aromaLight'
import { aromaLightCard, clockLampCard, musicLampCard, wifiLampCard } from './lamps/card'
import { ClockLamp, newClockLamp } from './lamps/clockLamp'
import { MusicLamp, newMusicLamp } from './lamps/musicLamp'
import { newWifiLamp, WifiLamp } from './lamps/wifiLamp'

import { Bed, bedCard } from './monitors/bed'
import { BluetoothMonitor, newBluetoothMonitor } from './monitors/bluetoothMonitor'
import { bluetoothMonitorCard, monitorCard } from './monitors/card'
import { Monitor } from './monitors/monitor'
import { MusicPillow, musicPillowCard, newMusicPillow } from './monitors/musicPillow'
import { newMonitor } from './monitors/state'

/** The simulation of a device family. */
export interface Twin<State extends DeviceState, Played extends Device<State>> {
  /** The state of a device that is set up and has been used for a while. */
  first(identity: Identity, model: Model, now: number): State
  play: new (home: Home, state: State) => Played
  card?(device: Played): OwnCard
}

/**
 * The call checks that state, class and card belong together; the cast then drops their types. It
 * is needed because `play` takes the state of its own family, which the general type doesn't
 * promise. From here on the compiler can't notice a state that is handed to another family's
 * class.
 */
const twin = <State extends DeviceState, Played extends Device<State>>(twin: Twin<State, Played>) =>
  twin as unknown as Twin<DeviceState, Device>

/** By the names in `models.ts`. */
const twins: Record<NonNullable<Model['twin']>, Twin<DeviceState, Device>> = {
  monitor: twin({ first: newMonitor, play: Monitor, card: monitorCard }),
  aromaLight: twin({ first: newAromaLight, play: AromaLight, card: aromaLightCard }),
  clockLamp: twin({ first: newClockLamp, play: ClockLamp, card: clockLampCard }),
  bed: twin({ first: newMonitor, play: Bed, card: bedCard }),
  bluetoothMonitor: twin({ first: newBluetoothMonitor, play: BluetoothMonitor, card: bluetoothMonitorCard }),
  musicPillow: twin({ first: newMusicPillow, play: MusicPillow, card: musicPillowCard }),
  musicLamp: twin({ first: newMusicLamp, play: MusicLamp, card: musicLampCard }),
  wifiLamp: twin({ first: newWifiLamp, play: WifiLamp, card: wifiLampCard }),
}

const withoutFunction = twin({ first: newDevice, play: Device })

export const twinOf = ({ twin }: Model) => (twin ? twins[twin] : withoutFunction)
