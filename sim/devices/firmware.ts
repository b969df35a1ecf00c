import type { Clock } from '../clock'
import { Agenda, type Due } from './agenda'

type FirmwareEvent = 'goes on' | 'restarts'

export interface FirmwareState {
  /** The version that is being downloaded, "1.53". Empty without an update. */
  next: string
  progress: number
  /** The next update fails. The old version stays. */
  breaks: boolean
  due: Due<FirmwareEvent>[]
}

export const noUpdate = (): FirmwareState => ({ next: '', progress: 0, breaks: false, due: [] })

interface Updated {
  /** `updateStatus`: 0 under way, 1 finished, 2 failed. */
  tellUpdate(updateStatus: number, progress: number): void
  restart(version: string): void
}

/** A firmware update that a device downloads over Wi-Fi. */
export class Firmware {
  private readonly agenda

  constructor(
    clock: Clock,
    private readonly state: FirmwareState,
    private readonly device: Updated,
  ) {
    this.agenda = new Agenda<FirmwareEvent>(clock, state.due, (event) => this[event]())
  }

  get running() {
    return this.state.next !== ''
  }

  wake() {
    this.agenda.catchUp()
  }

  start(version: string) {
    Object.assign(this.state, { next: version, progress: 1 })
    this.agenda.after(3000, 'goes on')
  }

  /** Cancels the update and deletes what was downloaded. */
  stop() {
    this.state.next = ''
    this.agenda.cancel('goes on')
    this.agenda.cancel('restarts')
  }

  private 'goes on'() {
    const { progress } = this.state
    if (progress > 99) return this.end()
    this.device.tellUpdate(0, progress)
    this.state.progress = progress === 99 ? 100 : Math.min(99, progress + 5)
    this.agenda.after(2000, 'goes on')
  }

  private end() {
    const { breaks } = this.state
    this.device.tellUpdate(breaks ? 2 : 1, 100)
    this.state.breaks = false
    if (breaks) this.stop()
    else this.agenda.after(2000, 'restarts')
  }

  private restarts() {
    const version = this.state.next
    this.stop()
    this.device.restart(version)
  }
}
