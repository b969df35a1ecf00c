import type { Clock } from '../clock'
import { crc32 } from '../crc32'
import { Refused } from '../faults'
import { sha256 } from '../sha256'
import { Agenda, type Due } from './agenda'

const IMPOSSIBLE = -1
/** Percent below which it begins nothing that may not be broken off. */
const ENOUGH = 20
const SAYS_GOODBYE = 500
const RESTARTS = 6000

/** A file as a phone announces it. */
interface File {
  version: string
  length: number
  /** Its hash or its checksum; 0 where nobody tells one. */
  mark: string | number
}

export interface BroughtState {
  file?: File
  /** What it has of the file, and of the last one once it runs that. */
  bytes: number[]
  /** It is restarting, and not on the air. */
  away: boolean
  due: Due<'restarts' | 'is back'>[]
}

export const nothingBrought = (): BroughtState => ({ bytes: [], away: false, due: [] })

interface Updated {
  state: { battery: number; version: string }
  model: { battery?: true; keepsPieces?: true }
  radio: { drop(): void }
  pieceWent(): void
}

/** A firmware that a phone nearby brings, piece by piece. */
export class BroughtFirmware {
  /** A phone is at it. The device does nothing else. */
  running = false
  private readonly agenda

  constructor(
    clock: Clock,
    readonly state: BroughtState,
    private readonly device: Updated,
  ) {
    this.agenda = new Agenda(clock, state.due, (event) => this[event]())
  }

  wake() {
    this.agenda.catchUp()
  }

  /** Answers how much of it is there already. */
  announce(file: File): number {
    const { model, state } = this.device
    if (model.battery && state.battery < ENOUGH) throw new Refused(IMPOSSIBLE)
    const isKnown = model.keepsPieces && !this.isWhole && this.state.file?.mark === file.mark
    if (!isKnown) this.state.bytes = []
    this.state.file = file
    this.running = true
    return this.state.bytes.length
  }

  take(offset: number, piece: number[]) {
    const { bytes, file } = this.state
    if (!this.running || !file) throw new Refused(IMPOSSIBLE)
    // The phone may not have heard that the last piece has arrived.
    if (offset + piece.length === bytes.length) return
    if (offset !== bytes.length) throw new Refused(IMPOSSIBLE)
    bytes.push(...piece)
    if (this.isWhole) this.check(file)
    this.device.pieceWent()
  }

  /** Over classic Bluetooth it comes in one piece. */
  takeWhole(version: string, bytes: number[]) {
    this.announce({ version, length: bytes.length, mark: 0 })
    this.take(0, bytes)
  }

  /** It restarts, and then waits for a firmware. */
  makeReady() {
    this.leave(2000)
  }

  /** Half a file outlives the link, and a whole one everything. */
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
    this.agenda.after(SAYS_GOODBYE, 'restarts')
  }

  private install() {
    this.running = false
    this.device.state.version = this.state.file?.version ?? ''
  }

  private restarts() {
    this.install()
    this.leave(RESTARTS)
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
