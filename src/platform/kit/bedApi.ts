import { boolean, number, type Read, record } from '../read'
import { info, type SensorsApi, sensors, type WifiSetupApi } from './bluetoothApi'
import type { CallOptions, Readers } from './operation'

/** An operation of the bed alone: it returns a promise of its answer, and takes its arguments in `data`. */
type Promising<Send, Answer = undefined> = (
  record: CallOptions & Send,
) => Promise<{ code?: number; err?: unknown; data: Answer }>

/** The bed's position. The bed may send only what has changed. */
const bedMode = record(
  {},
  {
    /** A part of the bed is moving. */
    adjusting: boolean,
    /** The motors only accept a stop. */
    lock: boolean,
    /** Tenths of a degree. */
    angleBack: number,
    angleLeg: number,
  },
)
export type BedMode = Read<typeof bedMode>

/** A key of its remote control. */
export interface BedKey {
  /** 0 stop, 1 down, 2 up, from 20 on a position. */
  keycode: number
  /** For up and down. 1: moves until a stop comes; 0: one step. */
  ctrlVal?: 0 | 1
  /** 0 back, 1 legs. */
  place?: 0 | 1
}

/** The motion bed's motors: `fjr350BleApi`. */
export interface BedApi extends WifiSetupApi, SensorsApi {
  readonly deviceType: number
  getWorkMode: Promising<object, BedMode>
  telecontrol: Promising<{ data: BedKey }>
  /** Whether the bed reacts to snoring by itself. */
  getSnoreMeddle: Promising<object>
  $event: {
    /** This listener can't be removed. */
    on(key: string, listener: (reported: unknown) => void): void
    genKey(kind: number, name: string): string
  }
}

export const bedNearby: Readers<BedApi> = { ...sensors, getDeviceInfo: info.getDeviceInfo, getWorkMode: bedMode }

/** Calls `listener` on each change of the bed's position, also when the remote control has caused it. */
export function followBed({ $event, deviceType }: BedApi, listener: (mode: BedMode) => void) {
  $event.on($event.genKey(deviceType, 'workMode'), (reported) => {
    const mode = bedMode(reported)
    if (mode) listener(mode)
  })
}
