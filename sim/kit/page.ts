import type { CallOptions } from '../../src/platform/kit/operation'
import type { Connection } from '../devices/deviceServer'
import type { Devices } from '../devices/devices'
import type { Dialect } from '../dialect'
import { Refused } from '../faults'
import type { Ground } from '../ground'
import { Listeners } from '../listeners'
import type { Phone } from '../phone/phone'
import type { Link } from './link'
import { complete } from './strict'

/** The two states of a connection. Their values differ by kit, so the app compares with the kit's own constants. */
export const linkStates = ({ terse }: Dialect) =>
  terse ? { connected: 0, disconnected: 2 } : { connected: true, disconnected: false }

export const BLE_RET = {
  status: { suc: 0, fail: -1, timeout: -2 },
  bleStatus: { available: 1, unavailable: 0 },
}

/** For a request that never gets an answer. */
export const noAnswer = () => new Promise<never>(() => {})

const DEFAULT_TIMEOUT = 5000

type Handled<Answer> = CallOptions & { handler: (code: number, answer: Answer) => void }

/** How an answer comes back. */
interface Delivery {
  /** Whether the answer still arrives. If not, the call times out. */
  arrives?: () => boolean
  /** Milliseconds without a fault. */
  takes?: number
  /** The device that answers. */
  device?: { state: { deviceName: string } }
}

/** What a page uses of the kit at the moment. A screen has to release all that it has opened. */
export interface Held {
  sockets: number
  links: number
  searches: number
  listeners: number
}

/** The world as the kit needs it. */
export interface Connected extends Ground {
  devices: Devices
  phone: Phone
}

/** The state of one page's kit: its calls, and all that ends with the page. */
export class KitPage {
  closed = false
  /** The kit's own log is on. It contains everything, also passwords. */
  logs = false
  readonly connections = new Set<Connection>()
  /** The page has started Bluetooth successfully. */
  isBluetoothStarted = false
  readonly searches: { readonly running: boolean; stop(): void }[] = []
  /** By the name of the Bluetooth object. */
  readonly links = new Map<string, Link>()
  private readonly ownListeners: { readonly count: number; clear(): void }[] = []
  readonly network = this.listeners<[reachable: boolean]>()
  readonly bluetooth = this.listeners<[on: boolean]>()

  constructor(readonly world: Connected) {}

  /** Listeners of this page. They are removed when it closes. */
  listeners<Given extends unknown[]>(): Listeners<Given> {
    const listeners = new Listeners<Given>()
    this.ownListeners.push(listeners)
    return listeners
  }

  close() {
    this.closed = true
    for (const listeners of this.ownListeners) listeners.clear()
    this.disconnect()
    this.stopBluetooth()
  }

  bluetoothChanged(on: boolean) {
    if (!on) {
      this.isBluetoothStarted = false
      this.stopBluetooth()
    }
    if (!this.world.faults.losesAll) this.bluetooth.tell(on)
  }

  networkChanged(reachable: boolean) {
    if (!reachable) this.disconnect()
    if (!this.world.faults.losesAll) this.network.tell(reachable)
  }

  /** Runs one operation. `name` is its name in faults. The handler gets the answer, a refusal, or a timeout. */
  call<Sent extends object, Answer>(
    name: string,
    record: Sent & Handled<Answer>,
    work: (sent: Sent) => Answer | Promise<Answer>,
    delivery?: Delivery,
  ) {
    const { clock, errors } = this.world
    const { timeout = DEFAULT_TIMEOUT, _retryTimes = 0, _retryInterval = 0, handler } = record
    const sent = complete(record, name, errors)
    if (this.logs) console.log('kit', name, JSON.stringify(sent))
    const attempt = (more: number) => {
      const end = (answer: Answer | Refused) => {
        if (!(answer instanceof Refused)) handler(BLE_RET.status.suc, answer)
        else if (more) clock.setTimeout(() => attempt(more - 1), _retryInterval)
        else handler(answer.status, undefined as Answer)
      }
      this.tryOnce(name, () => work(sent), timeout, end, delivery)
    }
    attempt(_retryTimes)
  }

  /** `end` gets the answer, a refusal, or a timeout. After a timeout no answer counts. */
  private tryOnce<Answer>(
    name: string,
    work: () => Answer | Promise<Answer>,
    timeout: number,
    end: (answer: Answer | Refused) => void,
    { arrives = () => true, takes, device }: Delivery = {},
  ) {
    const { clock, faults, phone } = this.world
    let outcome: 'answered' | 'timed out' | undefined
    const settle = (how: typeof outcome, answer: Answer | Refused) => {
      outcome = how
      clock.clearTimeout(limit)
      if (!this.closed) end(answer)
    }
    const timeOut = () => outcome || settle('timed out', new Refused(BLE_RET.status.timeout))
    const limit = clock.setTimeout(() => phone.runTimer(timeOut), timeout)
    const give = (answer: Answer | Refused) => outcome !== 'timed out' && arrives() && settle('answered', answer)
    faults.answer(this.faultName(name, device?.state.deviceName), work, give, takes)
  }

  /** A fault may be set for one device, "R600000000038", or for one operation of it. */
  private faultName(name: string, deviceName = '') {
    const planned = this.world.faults.list()
    const operation = name.slice(name.indexOf('.'))
    return [deviceName + operation, deviceName].find((own) => planned.includes(own)) ?? name
  }

  /** Sends a push message to the page. */
  tell<Push>(name: string, push: Push, hear: (push: Push) => void) {
    this.world.faults.tell(name, push, (told) => this.closed || hear(told))
  }

  held(): Held {
    return {
      sockets: this.connections.size,
      links: [...this.links.values()].filter(({ device }) => device).length,
      searches: this.searches.filter(({ running }) => running).length,
      listeners: this.ownListeners.reduce((sum, { count }) => sum + count, 0),
    }
  }

  private stopBluetooth() {
    for (const search of this.searches) search.stop()
    for (const link of this.links.values()) link.close()
  }

  private disconnect() {
    for (const connection of this.connections) this.world.devices.server.close(connection)
  }
}
