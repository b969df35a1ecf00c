import { number, type Read, record, yes } from '../read'
import { info, type SensorsApi, sensors, type WifiSetupApi } from './bluetoothApi'
import type { CallOptions, Readers } from './operation'

/** What the bed alone understands promises its answer, and takes what it needs as `data`. */
type Promising<Send, Answer = undefined> = (
  record: CallOptions & Send,
) => Promise<{ code?: number; err?: unknown; data: Answer }>

/** How the bed stands. It may tell only what has changed. */
const bedMode = record(
  {},
  {
    /** A part of it moves. */
    adjusting: yes,
    /** Its motors obey nobody but a stop. */
    lock: yes,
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
  /** Of up and down. 1: until the stop; 0: one step. */
  ctrlVal?: 0 | 1
  /** 0 back, 1 legs. */
  place?: 0 | 1
}

/** The motion bed's motors: `fjr350BleApi`. */
export interface BedApi extends WifiSetupApi, SensorsApi {
  readonly deviceType: number
  getWorkMode: Promising<object, BedMode>
  telecontrol: Promising<{ data: BedKey }>
  /** Whether it answers snoring by itself. */
  getSnoreMeddle: Promising<object>
  $event: {
    /** Nothing ends it but the page. */
    on(key: string, hear: (told: unknown) => void): void
    genKey(kind: number, name: string): string
  }
}

export const bedNearby: Readers<BedApi> = { ...sensors, getDeviceInfo: info.getDeviceInfo, getWorkMode: bedMode }

/** Hears how the bed stands whenever that changes, whoever has moved it. */
export function followBed({ $event, deviceType }: BedApi, hear: (mode: BedMode) => void) {
  $event.on($event.genKey(deviceType, 'workMode'), (told) => {
    const mode = bedMode(told)
    if (mode) hear(mode)
  })
}
