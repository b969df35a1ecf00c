import type { Clock } from './clock'
import { type Lack, lacking } from './lacking'

/**
 * What can go wrong with one answer; several may come together. A fault belongs to a name: a topic of the phone ("network/status"), a path of
 * the server ("/pro/account/login") or an operation of the device kit ("r600BleApi.connectDevice").
 */
export interface Fault {
  /** Nothing is done; the status tells why, in the numbers of whoever refuses. */
  refuse?: number
  message?: string
  /** Nothing is done and nobody answers. */
  silent?: true
  /** It is done, but the answer never arrives. */
  lost?: true
  /** It is done; the answer takes this many milliseconds. */
  late?: number
  /** The answer arrives two times. */
  twice?: true
  /** The answer arrives before the question's call has returned. */
  atOnce?: true
  /** The answer is this, whatever was asked: a reply that is no JSON, a status that nobody knows. */
  answer?: unknown
  /** It is done, but the answer lacks its data, all fields of it, or its lists. */
  lacks?: Lack
}

/** One kind of message, whether the page asked for it or not. */
export interface Message {
  /** How often the page asked. */
  times: number
  /** What it said the last time. */
  answer?: unknown
}

/** Thrown by whoever plays the phone, the server or a device to refuse what was asked. */
export class Refused extends Error {
  constructor(
    readonly status: number,
    message = '',
  ) {
    super(message)
  }
}

/** How long an answer takes when nothing is wrong. */
const USUAL = 20

export class Faults {
  /** All that was ever asked or told, the latest last. */
  readonly messages = new Map<string, Message>()
  /** What can go wrong here: topics, paths, operations, devices. Each part of the world names its own. */
  readonly names = new Set<string>()
  private readonly planned = new Map<string, { fault: Fault; times: number; after: number }>()

  constructor(private readonly clock: Clock) {}

  /** Also one operation of one device: "R600000000038.startRealData". */
  knows(name: string) {
    const [device, operation] = name.split('.')
    const isOperation = () => [...this.names].some((known) => known.endsWith(`.${operation}`))
    return this.names.has(name) || this.messages.has(name) || (this.names.has(device) && isOperation())
  }

  /** From now on, or for the next few questions; `after` so many that still go well. */
  set(name: string, fault: Fault, times = Number.POSITIVE_INFINITY, after = 0) {
    if (!this.knows(name)) throw new Error(`nobody here is asked for ${name}`)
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

  /** Does the work and answers it, unless a fault stands in the way. `usual` is the answer's way in milliseconds. */
  answer<T>(name: string, work: () => T | Promise<T>, give: (answer: T | Refused) => void, usual = USUAL) {
    const message = this.note(name)
    message.times++
    const fault = this.take(name)
    if (fault.silent) return
    const deliver = (whole: T | Refused) => {
      if (fault.lost) return
      message.answer = whole
      const answer = fault.lacks && !(whole instanceof Refused) ? (lacking(whole, fault.lacks) as T) : whole
      if (fault.atOnce) return give(answer)
      if (fault.twice) this.clock.setTimeout(() => give(answer), usual)
      this.clock.setTimeout(() => give(answer), fault.late ?? usual)
    }
    const outcome = attempt(() => {
      if (fault.refuse !== undefined) throw new Refused(fault.refuse, fault.message)
      return 'answer' in fault ? (fault.answer as T) : work()
    })
    if (outcome instanceof Promise) outcome.catch(asAnswer).then(deliver)
    else deliver(outcome)
  }

  /** Tells what nobody asked for. Without a fault no timer is spent: a night has many thousand pushes. */
  tell<T>(name: string, told: T, hear: (told: T) => void) {
    const give = (told: T | Refused) => told instanceof Refused || hear(told)
    if (this.planned.has(name)) return this.answer(name, () => told, give)
    this.note(name).answer = told
    hear(told)
  }
}

/** A refusal is an answer; any other error is a fault of the simulator itself. */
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
