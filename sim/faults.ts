import type { Clock } from './clock'
import { type Lack, lacking } from './lacking'

/**
 * What can go wrong with one answer. Several members can be combined. A fault belongs to a name: a topic of the phone
 * ("network/status"), a path of the server ("/pro/account/login") or an operation of the device kit
 * ("r600BleApi.connectDevice").
 */
export interface Fault {
  /** The request is refused with this status, a code of the phone, the server or the device kit. */
  refuse?: number
  message?: string
  /** For operations of the device kit: the call itself throws, and quotes what it was given. */
  throws?: true
  /** Nothing is done, and no answer comes. */
  silent?: true
  /** It is done, but the answer never arrives. */
  lost?: true
  /** It is done; the answer takes this many milliseconds. */
  late?: number
  /** The answer arrives two times. */
  twice?: true
  /** The answer arrives before the call of the request has returned. */
  atOnce?: true
  /** The answer is this, whatever was asked: a reply that is no JSON, for example, or an unknown status. */
  answer?: unknown
  /** It is done, but the answer comes without its data, without the fields of the data, or without its lists. */
  lacks?: Lack
}

/** One kind of message: an answer, or something that the phone or a device sends by itself. */
export interface Message {
  /** How often the page asked. */
  times: number
  /** What it said the last time. */
  answer?: unknown
}

/** Thrown by the simulated phone, server and devices to refuse a request. */
export class Refused extends Error {
  constructor(
    readonly status: number,
    message = '',
  ) {
    super(message)
  }
}

/** The phone's statuses for a refusal: it has failed, or the network or Bluetooth is off. */
export const FAILED = -3
export const SWITCHED_OFF = -4

/** How long an answer takes without a fault, in milliseconds. */
const USUAL = 20

export class Faults {
  /** All messages so far, the latest last. */
  readonly messages = new Map<string, Message>()
  /** Nothing reaches the page, neither answers nor push messages. */
  losesAll = false
  /** All names that a fault can be set for: topics, paths, operations, devices. Each part of the world adds its own. */
  readonly names = new Set<string>()
  private readonly planned = new Map<string, { fault: Fault; times: number; after: number }>()

  constructor(private readonly clock: Clock) {}

  /** A name may also be one operation of one device: "R600000000038.startRealData". */
  knows(name: string) {
    const [device, operation] = name.split('.')
    const isOperation = () => [...this.names].some((known) => known.endsWith(`.${operation}`))
    return this.names.has(name) || this.messages.has(name) || (this.names.has(device) && isOperation())
  }

  /** Sets a fault for the next `times` requests, or for all. The first `after` requests still succeed. */
  set(name: string, fault: Fault, times = Number.POSITIVE_INFINITY, after = 0) {
    if (!this.knows(name)) throw new Error(`no part of the world answers ${name}`)
    this.planned.set(name, { fault, times, after })
  }

  clear(name?: string) {
    if (name) this.planned.delete(name)
    else this.planned.clear()
  }

  list = () => [...this.planned.keys()]

  private note(name: string): Message {
    const message = this.messages.get(name) ?? { times: 0 }
    this.messages.delete(name)
    this.messages.set(name, message)
    return message
  }

  private take(name: string): Fault {
    const plan = this.planned.get(name)
    if (!plan || plan.after-- > 0) return {}
    if (--plan.times <= 0) this.planned.delete(name)
    return plan.fault
  }

  /** Does the work and delivers its answer after `usual` milliseconds, unless a fault is set for this name. */
  answer<T>(name: string, work: () => T | Promise<T>, give: (answer: T | Refused) => void, usual = USUAL) {
    const message = this.note(name)
    message.times++
    const fault = this.take(name)
    if (fault.throws) throw new TypeError(`${name} can't use {"password":"moonlight1"}`)
    if (fault.silent) return
    const arrive = (answer: T | Refused) => this.losesAll || give(answer)
    const deliver = (whole: T | Refused) => {
      if (fault.lost) return
      message.answer = whole
      const answer = fault.lacks && !(whole instanceof Refused) ? (lacking(whole, fault.lacks) as T) : whole
      if (fault.atOnce) return arrive(answer)
      if (fault.twice) this.clock.setTimeout(() => arrive(answer), usual)
      this.clock.setTimeout(() => arrive(answer), fault.late ?? usual)
    }
    const outcome = attempt(() => {
      if (fault.refuse !== undefined) throw new Refused(fault.refuse, fault.message)
      return 'answer' in fault ? (fault.answer as T) : work()
    })
    if (outcome instanceof Promise) outcome.catch(asAnswer).then(deliver)
    else deliver(outcome)
  }

  /** Delivers a push message. Without a fault it uses no timer, since a night has many thousands of them. */
  tell<T>(name: string, told: T, hear: (told: T) => void) {
    const give = (told: T | Refused) => told instanceof Refused || hear(told)
    if (this.planned.has(name)) return this.answer(name, () => told, give)
    this.note(name).answer = told
    if (!this.losesAll) hear(told)
  }
}

/** A refusal is an answer. Any other error is a bug of the simulator. */
function asAnswer(error: unknown): Refused {
  if (error instanceof Refused) return error
  throw error
}

function attempt<T>(work: () => T): T | Refused {
  try {
    return work()
  } catch (error) {
    return asAnswer(error)
  }
}
