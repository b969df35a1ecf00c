import type { Identity, Model } from '../models'
import { Device, type DeviceState, type Home, newDevice } from './device'
import type { InHand } from './hand'

import { AromaLight, newAromaLight } from './lamps/aromaLight'
import { ClockLamp, newClockLamp } from './lamps/clockLamp'
import { aromaLightInHand, clockLampInHand, musicLampInHand, wifiLampInHand } from './lamps/hand'
import { MusicLamp, newMusicLamp } from './lamps/musicLamp'
import { newWifiLamp, WifiLamp } from './lamps/wifiLamp'

import { Bed, bedInHand } from './monitors/bed'
import { BluetoothMonitor, newBluetoothMonitor } from './monitors/bluetoothMonitor'
import { bluetoothMonitorInHand, monitorInHand } from './monitors/hand'
import { Monitor } from './monitors/monitor'
import { MusicPillow, musicPillowInHand, newMusicPillow } from './monitors/musicPillow'
import { newMonitor } from './monitors/state'

/** The simulation of a device family. */
export interface Twin<State extends DeviceState, Played extends Device<State>> {
  /** The state of a device that is set up and has been used for a while. */
  first(identity: Identity, model: Model, now: number): State
  play: new (home: Home, state: State) => Played
  hand?(device: Played): InHand
}

const twin = <State extends DeviceState, Played extends Device<State>>(twin: Twin<State, Played>) =>
  twin as unknown as Twin<DeviceState, Device>

/** By the names in `models.ts`. */
const twins: Record<NonNullable<Model['twin']>, Twin<DeviceState, Device>> = {
  monitor: twin({ first: newMonitor, play: Monitor, hand: monitorInHand }),
  aromaLight: twin({ first: newAromaLight, play: AromaLight, hand: aromaLightInHand }),
  clockLamp: twin({ first: newClockLamp, play: ClockLamp, hand: clockLampInHand }),
  bed: twin({ first: newMonitor, play: Bed, hand: bedInHand }),
  bluetoothMonitor: twin({ first: newBluetoothMonitor, play: BluetoothMonitor, hand: bluetoothMonitorInHand }),
  musicPillow: twin({ first: newMusicPillow, play: MusicPillow, hand: musicPillowInHand }),
  musicLamp: twin({ first: newMusicLamp, play: MusicLamp, hand: musicLampInHand }),
  wifiLamp: twin({ first: newWifiLamp, play: WifiLamp, hand: wifiLampInHand }),
}

const withoutFunction = twin({ first: newDevice, play: Device })

export const twinOf = ({ twin }: Model) => (twin ? twins[twin] : withoutFunction)
