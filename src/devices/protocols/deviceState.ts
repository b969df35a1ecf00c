import { computed, shallowRef } from 'vue'
import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { Outcome } from '../capabilities/outcome'
import type { Command, CommandQueue } from '../links/commandQueue'
import type { DeviceLink } from '../links/deviceLink'

/** Some of what screens show of a device, by matters: `{ light: { lit: true } }`. */
export type Part<Shown> = { [Matter in keyof Shown]?: Partial<Shown[Matter]> }

/** The same with these changes. */
function changed<Shown extends object>(shown: Shown, ...changes: Part<Shown>[]): Shown {
  const all = { ...shown } as Record<string, object>
  for (const change of changes) {
    for (const [matter, part] of Object.entries(change)) all[matter] = { ...all[matter], ...(part as object) }
  }
  return all as Shown
}

interface Order<Shown, Change extends object> extends Omit<Command<Change, Outcome>, 'send'> {
  /** What is so once the device has obeyed. Screens show it at once. */
  wish: Part<Shown>
  /** `note`: what is so after the first of several steps, whether another one follows or not. */
  send(change: Change, isWanted: () => boolean, note: (part: Part<Shown>) => void): Promise<Outcome>
  /** The device only shows it to its user for a while: true begins that, false ends it. */
  preview?: boolean
}

/** What its user has asked for since the device has told what it does. */
interface Asked<Shown> {
  matter: string
  /** Until there is an answer. */
  wish?: Part<Shown>
  /** What the device has done of it, also when something else was wanted by then. */
  did?: Part<Shown>
  isSent?: true
}

interface Way extends DeviceLink {
  readonly queue: CommandQueue
  whileConnected(visit: () => () => void): () => void
}

/** Milliseconds in which a device may still be on its way to what it was told last. */
const SETTLES = 300

/**
 * What a device does: as it has told, with what it has obeyed since, and what its user has just asked for.
 *
 * A report tells how it was a moment ago, and doesn't say who has changed it. So it is only taken for a sign that there is
 * news, and the device is asked, once it has done all that it was told.
 */
export function deviceState<Told extends object, Shown extends object>(
  link: Way,
  {
    ask,
    show,
    remember,
    know = async () => {},
  }: {
    ask: () => Promise<Result<Told, KitFailure>>
    /** With what the phone remembers of it. `told` is missing while the device is away. */
    show: (told: Told | undefined) => Shown
    /** Its user, or another one, has chosen this: the phone keeps what outlasts the day. */
    remember: (told: Told) => void
    /** Reads what else must be known before it is told anything. */
    know?: () => Promise<unknown>
  },
) {
  const { queue } = link
  const told = shallowRef<Told>()
  /** The latest last: what was answered first needn't be what was asked for last. */
  const asked = shallowRef<Asked<Shown>[]>([])
  let previews = false

  const known = computed(() => show(link.state === 'connected' ? told.value : undefined))
  const does = computed(() => changed(known.value, ...asked.value.map(({ did = {} }) => did)))
  const now = computed(() => changed(known.value, ...asked.value.flatMap(({ did = {}, wish = {} }) => [did, wish])))

  function note(orders: Asked<Shown>[], change: (order: Asked<Shown>) => Partial<Asked<Shown>>) {
    for (const order of orders) Object.assign(order, change(order))
    asked.value = asked.value.filter(({ did, wish }) => did || wish)
  }
  /** What it has done is in what it tells, or not known any more. */
  const forget = () => note(asked.value, () => ({ did: undefined }))

  function take(news: Told) {
    told.value = news
    forget()
    if (!previews) remember(news)
  }

  /** Answers that are missing since it has told what it does. */
  let missing = 0

  async function read() {
    const { sent } = queue
    let answer = await ask()
    // One answer may be lost, and nothing else tells.
    if (!answer.ok && link.state === 'connected') answer = await ask()
    // A command that went out meanwhile makes the answer an old one.
    if (queue.sent !== sent) return
    missing = answer.ok ? 0 : missing + 1
    if (answer.ok) take(answer.data)
    else lookOnceSettled(SETTLES * 2 ** missing)
  }

  const learn = () => Promise.all([read(), know()])
  const look = async () => {
    // A command without an answer may have changed more than it tells by itself.
    if (link.state === 'connected') await queue.ask<unknown>(missing ? learn : read)
  }

  let settling: ReturnType<typeof setTimeout> | undefined
  function lookOnceSettled(settles = SETTLES) {
    clearTimeout(settling)
    settling = setTimeout(() => {
      settling = undefined
      // What is asked now may be old before it is answered.
      if (queue.isBusy) lookOnceSettled()
      else look()
    }, settles)
  }

  /** On this link; once it is lost, nothing is known for sure. */
  let greeting: Promise<unknown> | undefined
  link.whileConnected(() => () => {
    greeting = undefined
    forget()
  })

  function greet() {
    greeting = learn()
    return greeting
  }

  /** Connects, and waits until it has told what it does: somebody else may have used it meanwhile. */
  async function ready(): Promise<boolean> {
    const isHere = await link.connect()
    if (isHere) await (greeting ?? greet())
    return isHere
  }

  async function tell<Change extends object>(order: Order<Shown, Change>): Promise<Outcome> {
    const { matter, wish, preview, isUrgent } = order
    const own: Asked<Shown> = { matter, wish }
    asked.value = [...asked.value, own]
    // What switches off needs no knowledge.
    const reached = isUrgent ? link.connect() : ready()
    const outcome = await queue.tell<Change, Outcome>({
      ...order,
      async send(change, isWanted) {
        // With those that have waited for the same matter.
        const sent = asked.value.filter((one) => one.matter === matter && !one.isSent)
        note(sent, () => ({ isSent: true }))
        if (!(await reached)) return 'failed'
        if (!isWanted()) return 'dropped'
        previews ||= preview === true
        const outcome = await order.send(change, isWanted, (did) => note([own], () => ({ did })))
        if (outcome === 'done') note(sent, ({ did = {}, wish = {} }) => ({ did: changed(did as Shown, wish) }))
        if (outcome === 'failed') missing++
        return outcome
      },
    })
    if (outcome === 'done' && preview === false) previews = false
    note([own], () => ({ wish: undefined }))
    lookOnceSettled()
    return outcome
  }

  return {
    /** Reactive: for screens. */
    get now() {
      return now.value
    },
    /** Reactive: without what the device hasn't answered yet. */
    get does() {
      return does.value
    },
    /** It has answered all that it was told and asked. */
    get isSure() {
      return !missing
    },
    /** What it has told last, as it was told. */
    get told() {
      return told.value
    },
    look,
    ready,
    tell,
    /** It has told by itself that something has changed. */
    hear: () => (settling || queue.isBusy ? lookOnceSettled() : look()),
    /** Learns what it does, at each new link. Otherwise that happens before the first command. */
    greet,
  }
}
