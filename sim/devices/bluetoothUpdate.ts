import type { Clock } from '../clock'
import { crc32 } from '../crc32'
import { Refused } from '../faults'
import { sha256 } from '../sha256'
import { Agenda, type Due } from './agenda'

const IMPOSSIBLE = -1
/** The battery that an update needs, in percent. */
const MIN_BATTERY = 20
const RESTART_DELAY = 500
const RESTART_TIME = 6000

/** A file as a phone announces it. */
interface File {
  version: string
  length: number
  /** Its hash or its checksum. 0: there is none. */
  mark: string | number
}

export interface BluetoothUpdateState {
  file?: File
  /** The received part of the file. It is kept after the installation. */
  bytes: number[]
  /** The device is restarting and can't be reached. */
  away: boolean
  due: Due<'restarts' | 'is back'>[]
}

export const noBluetoothUpdate = (): BluetoothUpdateState => ({ bytes: [], away: false, due: [] })

interface Updated {
  state: { battery: number; version: string }
  model: { battery?: true; keepsPieces?: true }
  radio: { drop(): void }
  pieceTransferred(): void
}

/** A firmware update over Bluetooth, in pieces. */
export class BluetoothUpdate {
  /** An update is running. Meanwhile the device does nothing else. */
  running = false
  private readonly agenda

  constructor(
    clock: Clock,
    readonly state: BluetoothUpdateState,
    private readonly device: Updated,
  ) {
    this.agenda = new Agenda(clock, state.due, (event) => this[event]())
  }

  wake() {
    this.agenda.catchUp()
  }

  /** Returns how many bytes of this file the device has already. */
  announce(file: File): number {
    const { model, state } = this.device
    if (model.battery && state.battery < MIN_BATTERY) throw new Refused(IMPOSSIBLE)
    const isKnown = model.keepsPieces && !this.isWhole && this.state.file?.mark === file.mark
    if (!isKnown) this.state.bytes = []
    this.state.file = file
    this.running = true
    return this.state.bytes.length
  }

  take(offset: number, piece: number[]) {
    const { bytes, file } = this.state
    if (!this.running || !file) throw new Refused(IMPOSSIBLE)
    // The phone may have missed the answer to the last piece, and sent it again.
    if (offset + piece.length === bytes.length) return
    if (offset !== bytes.length) throw new Refused(IMPOSSIBLE)
    bytes.push(...piece)
    if (this.isWhole) this.check(file)
    this.device.pieceTransferred()
  }

  /** Over classic Bluetooth the file comes in one piece. */
  takeWhole(version: string, bytes: number[]) {
    this.announce({ version, length: bytes.length, mark: 0 })
    this.take(0, bytes)
  }

  /** Restarts the device, so that it can receive a firmware. */
  makeReady() {
    this.leave(2000)
  }

  /** The received part is kept when the connection is lost. */
  linkLost() {
    this.running = false
  }

  powerLost() {
    if (this.agenda.planned('restarts')) this.install()
    else if (!this.isWhole) this.state.bytes = []
    this.agenda.cancel('restarts')
    this.agenda.cancel('is back')
    this.state.away = false
  }

  private get isWhole() {
    const { bytes, file } = this.state
    return bytes.length === file?.length
  }

  private check({ mark }: File) {
    const { bytes } = this.state
    const checksum = crc32(bytes)
    if (mark && ![checksum, checksum.toString(16), sha256(Uint8Array.from(bytes))].includes(mark)) {
      this.state.bytes = []
      throw new Refused(IMPOSSIBLE)
    }
    this.agenda.after(RESTART_DELAY, 'restarts')
  }

  private install() {
    this.running = false
    this.device.state.version = this.state.file?.version ?? ''
  }

  private restarts() {
    this.install()
    this.leave(RESTART_TIME)
  }

  private leave(milliseconds: number) {
    this.state.away = true
    this.device.radio.drop()
    this.agenda.after(milliseconds, 'is back')
  }

  private 'is back'() {
    this.state.away = false
  }
}
