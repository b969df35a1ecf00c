import type { CallOptions } from '../../src/platform/kit/kit'
import type { Connection } from '../devices/deviceServer'
import { Refused } from '../faults'
import type { World } from '../world'
import { Listeners } from './listeners'
import { strict } from './strict'

export const BLE_RET = {
  status: { suc: 0, fail: -1, timeout: -2 },
  bleStatus: { available: 1, unavailable: 0 },
  connection: { connected: true, disconnected: false },
}

/** For work that nobody will ever answer. */
export const noAnswer = () => new Promise<never>(() => {})

const USUAL_LIMIT = 5000

type Handled<Answer> = CallOptions & { handler: (code: number, answer: Answer) => void }

/** How an answer gets back. */
interface Way {
  /** An answer that can't arrive any more counts as none. */
  arrives?: () => boolean
  /** Milliseconds, when nothing is wrong. */
  takes?: number
}

/** What a page holds of the kit; a screen leaves it as it found it. */
export interface Held {
  sockets: number
  links: number
  searches: number
  listeners: number
}

/** The kit of one page: its calls, and all that ends with the page. */
export class KitPage {
  closed = false
  readonly connections = new Set<Connection>()
  readonly network = new Listeners<[reachable: boolean]>()
  readonly bluetooth = new Listeners<[on: boolean]>()
  /** The objects with a link or a search, which end with Bluetooth. */
  readonly bluetoothOff = new Listeners<[]>()
  /** Each object that the page made tells what it holds. */
  readonly objects: (() => Partial<Held>)[] = []

  constructor(readonly world: World) {}

  close() {
    this.closed = true
    this.disconnect()
    this.bluetoothOff.tell()
  }

  bluetoothChanged(on: boolean) {
    if (!on) this.bluetoothOff.tell()
    this.bluetooth.tell(on)
  }

  networkChanged(reachable: boolean) {
    if (!reachable) this.disconnect()
    this.network.tell(reachable)
  }

  /**
   * Carries out one operation. Faults find it by its name. The handler hears the answer, the refusal, or that the time
   * is over.
   */
  call<Sent extends object, Answer>(
    name: string,
    record: Sent & Handled<Answer>,
    work: (sent: Sent) => Answer | Promise<Answer>,
    { arrives = () => true, takes }: Way = {},
  ) {
    const { clock, faults, errors } = this.world
    const { timeout = USUAL_LIMIT, _retryTimes = 0, _retryInterval = 0, handler } = record
    const sent = strict(record, name, errors)
    const attempt = (more: number) => {
      let over = false
      const end = (answer: Answer | Refused) => {
        clock.clearTimeout(limit)
        if (this.closed) return
        if (!(answer instanceof Refused)) handler(BLE_RET.status.suc, answer)
        else if (more) clock.setTimeout(() => attempt(more - 1), _retryInterval)
        else handler(answer.status, undefined as Answer)
      }
      const limit = clock.setTimeout(() => {
        over = true
        end(new Refused(BLE_RET.status.timeout))
      }, timeout)
      const give = (answer: Answer | Refused) => {
        if (!over && arrives()) end(answer)
      }
      faults.answer(name, () => work(sent), give, takes)
    }
    attempt(_retryTimes)
  }

  /** Tells the page what it did not ask for. */
  tell<Push>(name: string, push: Push, hear: (push: Push) => void) {
    const give = (told: Push | Refused) => {
      if (!this.closed && !(told instanceof Refused)) hear(told)
    }
    this.world.faults.answer(name, () => push, give)
  }

  held(): Held {
    const own = { listeners: this.network.count + this.bluetooth.count }
    const sum: Held = { sockets: 0, links: 0, searches: 0, listeners: 0 }
    for (const held of [own, ...this.objects.map((tell) => tell())]) {
      for (const [what, count] of Object.entries(held)) sum[what as keyof Held] += count
    }
    return sum
  }

  private disconnect() {
    for (const connection of this.connections) this.world.devices.server.close(connection)
  }
}
