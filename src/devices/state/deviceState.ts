import { ref, shallowRef } from 'vue'
import { onForegroundChange } from '../../platform/bridge/phone'
import { keepTrying } from '../../platform/keepTrying'
import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import { beginMoment, LONG_WAY, type Moment } from '../../platform/time/moment'
import type { Outcome } from '../capabilities/outcome'
import type { Command, CommandQueue } from '../links/commandQueue'
import type { DeviceLink } from '../links/deviceLink'
import { type Changes, requestedChanges } from './requestedChanges'
import { type Doing, runningPreview } from './runningPreview'

interface Order<Shown, Change extends object> extends Omit<Command<Change, Outcome>, 'send'> {
  /** The state after the command has succeeded. Screens show it at once, and what the command `ends` as off. */
  wish: Changes<Shown>
  /** `confirmStep`: tells the state after one of several steps, in case the next step isn't sent. */
  send(change: Change, isWanted: () => boolean, confirmStep: (done: Changes<Shown>) => void): Promise<Outcome>
}

interface PreviewOrder<Shown, Change extends object> extends Order<Shown, Change> {
  /** It is only a light. Music may play beside it. */
  isSilent?: boolean
  /** Ends the preview that is on. Only then this one begins. */
  endLast?: () => Promise<Outcome>
}

interface Link extends DeviceLink {
  readonly queue: CommandQueue
  whileConnected(start: () => () => void): () => void
}

/** Milliseconds that a device may take to reach its new state after a command. */
const SETTLES = 300
/** Milliseconds after which the phone may have been locked, and may have missed the device's messages. */
const OLD = 60_000

const always = () => true

/**
 * The state of a device: its last answer, the commands that it has confirmed since, and those that the user has just
 * sent.
 *
 * A push may be out of date when it arrives, and doesn't say who has caused the change. So it is only a sign that
 * something has changed: the app then asks for the state, once all commands are done.
 */
export function deviceState<Reported extends object, Shown extends object>(
  link: Link,
  {
    ask,
    show,
    remember,
    off = {},
    readMore = async () => {},
    doing,
  }: {
    ask: () => Promise<Result<Reported, KitFailure>>
    /**
     * Combines the device's answer with what the phone remembers. `reported` is missing while the device isn't
     * connected.
     */
    show: (reported: Reported | undefined) => Shown
    /** Stores the user's choices in an answer on the phone. They may come from another phone. */
    remember: (reported: Reported) => void
    /** What screens show once another command has ended a subject: `{ light: { light: { lit: false } } }`. */
    off?: Record<string, Changes<Shown>>
    /** What the device does now. Tells whether a preview is still on. */
    doing: (reported: Reported) => Doing
    /** Reads further settings that the app needs before the first command. */
    readMore?: () => Promise<unknown>
  },
) {
  const { queue } = link
  const news = ref(0)
  const reported = shallowRef<Reported>()
  const changes = requestedChanges(() => show(link.state === 'connected' ? reported.value : undefined))
  const preview = runningPreview(doing)
  /** The time of the last report on this connection, in epoch milliseconds. */
  let readAt = 0

  function take(answer: Reported) {
    reported.value = answer
    readAt = Date.now()
    changes.forgetConfirmed()
    preview.read(answer)
    if (!preview.isOn) remember(answer)
  }

  /** The number of missing answers since the device has last told its state. */
  let missing = 0

  /**
   * The number of commands that the device has got so far. If it has changed during a request, the answer is out of
   * date. Commands that still wait for the first reading don't count.
   */
  let sent = 0

  /** Returns false if the device hasn't answered. */
  async function read(): Promise<boolean> {
    const before = sent
    let answer = await ask()
    // A single answer may be lost.
    if (!answer.ok && !missing && link.state === 'connected') answer = await ask()
    // If a command was sent since the request, the answer is out of date. After the command the state is read again.
    if (sent !== before) return true
    missing = answer.ok ? 0 : missing + 1
    if (answer.ok) take(answer.data)
    return answer.ok
  }

  async function readAgain() {
    const wasSilent = missing > 0
    const isReported = await read()
    // A command without an answer may have changed any of the settings.
    if (isReported && wasSilent) await readMore()
    return isReported && (await endLeftPreview())
  }

  /** Whether the app has told the device only recently to end a preview. */
  let hasJustTriedToEnd: Moment = () => false

  /**
   * A preview was left running if the device hasn't confirmed its end, or if the app was closed meanwhile. Then the
   * preview has a command with which this function ends it. Returns false if it may still be on.
   */
  async function endLeftPreview() {
    const { endAgain } = preview
    if (!endAgain) return true
    // Somebody has surely ended it by hand since. What plays now may be an alarm, with the sound that was tried.
    if (!hasJustTriedToEnd()) preview.forgetOwn()
    // One that the device itself reports is still on.
    if (!preview.isOn) return true
    const outcome = await endAgain()
    // The user may have begun another one meanwhile.
    if (preview.endAgain !== endAgain) return true
    if (outcome === 'done') preview.forgetOwn()
    return outcome === 'done' && read()
  }

  /** Reads the state again while the device is connected: a silent one ever more rarely. */
  let reading: ReturnType<typeof keepTrying> | undefined
  const refresh = async () => reading?.start()

  let settling: ReturnType<typeof setTimeout> | undefined
  /** The callers of `refreshOnceSettled` whose state hasn't been read yet. */
  const waiting: (() => void)[] = []

  /** Resolves after the reading. Each call before it puts it off. */
  function refreshOnceSettled(): Promise<void> {
    clearTimeout(settling)
    settling = setTimeout(async () => {
      settling = undefined
      // An answer during a command would soon be out of date.
      if (queue.isBusy) return refreshOnceSettled()
      await refresh()
      for (const resolve of waiting.splice(0)) resolve()
    }, SETTLES)
    return new Promise((resolve) => waiting.push(resolve))
  }

  /** The first reading on this connection. After a lost connection it is repeated. */
  let firstReading: Promise<unknown> | undefined
  link.whileConnected(() => {
    const trying = keepTrying(() => queue.afterCommands(readAgain), {
      pause: 2 * SETTLES,
      can: () => link.state === 'connected',
    })
    reading = trying
    // While the user was away, a push may have been lost.
    const stopListening = onForegroundChange((isHere) => isHere && reported.value && refresh())
    return () => {
      stopListening()
      trying.stop()
      reading = undefined
      firstReading = undefined
      readAt = 0
      changes.forgetConfirmed()
    }
  })

  function greet() {
    // Commands wait for this, so it can't wait in their queue.
    firstReading = Promise.all([read(), readMore()]).then(async ([isReported]) => {
      if (!isReported || !(await endLeftPreview())) refreshOnceSettled()
    })
    return firstReading
  }

  /**
   * Connects, and waits until the state is known: another phone may have changed it. A device that hasn't told it is
   * 'silent', but may carry out commands.
   */
  async function ready(): Promise<boolean | 'silent'> {
    if (!(await link.connect())) return false
    await (firstReading ?? greet())
    return readAt > 0 || 'silent'
  }

  async function tell<Change extends object>(order: Order<Shown, Change>): Promise<Outcome> {
    const { subject, ends = [], isUrgent } = order
    const request = changes.add(subject, Object.assign({}, ...ends.map((other) => off[other]), order.wish))
    // Switching off doesn't depend on the current state.
    const reached = isUrgent ? link.connect() : ready()
    const outcome = await queue.tell<Change, Outcome>({
      ...order,
      async send(change, isWanted) {
        const confirm = changes.send(subject)
        const isHere = await reached
        if (!isWanted()) return 'dropped'
        if (!isHere) return 'failed'
        sent++
        const outcome = await order.send(change, isWanted, request.confirmStep)
        if (outcome === 'done') confirm()
        if (outcome === 'failed') missing++
        return outcome
      },
    })
    request.end()
    refreshOnceSettled()
    return outcome
  }

  const startPreview = <Change extends object>(order: PreviewOrder<Shown, Change>) =>
    tell<Change>({
      ...order,
      async send(change, isWanted, confirmStep) {
        const wasOn = preview.isOn
        // Now the device's next report will show the preview.
        preview.begin(order.isSilent)
        const ended = wasOn && order.endLast ? await order.endLast() : 'done'
        if (ended !== 'done') return ended
        // The user may have left the page meanwhile.
        return isWanted() ? order.send(change, isWanted, confirmStep) : 'dropped'
      },
    })

  /** Resolves with the new state known, since what continues then depends on it. */
  async function endPreview<Change extends object>(order: Order<Shown, Change>): Promise<Outcome> {
    // Its start may still wait, or be on its way.
    queue.drop([order.subject])
    if (preview.isOn && Date.now() - readAt > OLD) await (link.state === 'connected' ? refresh() : ready())
    if (!preview.isOn) {
      // Another preview may just have ended to make way for this one. The device still returns to what it did before.
      if (!hasJustTriedToEnd()) preview.restore = undefined
      return 'done'
    }
    hasJustTriedToEnd = beginMoment(LONG_WAY)
    const outcome = await tell(order)
    if (outcome === 'done') preview.forgetOwn()
    else preview.endAgain = () => order.send(order.change, always, always)
    await refreshOnceSettled()
    return outcome
  }

  /** For previews on the device. An urgent command ends one. */
  const tellPreview = <Change extends object>(order: PreviewOrder<Shown, Change>) =>
    order.isUrgent ? endPreview(order) : startPreview(order)

  return {
    /** Reactive: the state for screens, with changes that the device hasn't confirmed yet. */
    get shown() {
      return changes.shown.value
    },
    /** Reactive: only what the device has confirmed. */
    get confirmed() {
      return changes.confirmed.value
    },
    /** Whether the device has answered everything. */
    get isSure() {
      return !missing
    },
    get sent() {
      return sent
    },
    preview,
    /** The device's last answer, unchanged. */
    get reported() {
      return reported.value
    },
    refresh,
    ready,
    tell,
    tellPreview,
    /**
     * Returns the function that previews an alarm. When it or `send` is called without an alarm, the preview ends.
     * `isShown`: whether the device has confirmed a preview. It then has to end before the next one begins. Devices
     * without `isShown` change to the next preview by themselves.
     */
    alarmPreview<Alarm extends { music: boolean }>(
      send: (alarm?: Alarm) => Promise<Outcome>,
      wish: (isOn: boolean) => Changes<Shown>,
      isShown = () => false,
    ) {
      // The app may have been closed during one.
      preview.endAgain = send
      return (alarm?: Alarm) =>
        tellPreview({
          subject: 'preview',
          change: {},
          // Its end darkens the lamp. The user may switch on the light before the next report.
          wish: alarm ? wish(true) : { ...off.light, ...wish(false) },
          isSilent: !alarm?.music,
          isUrgent: !alarm,
          endLast: async () => (isShown() ? send() : 'done'),
          send: () => send(alarm),
        })
    },
    /** For pushes of the device, which mean that something has changed. */
    onPush() {
      news.value++
      const isOwn = Boolean(settling) || queue.isBusy
      if (isOwn) return refreshOnceSettled()
      preview.hear()
      refresh()
    },
    /** Reactive: the number of pushes. */
    get news() {
      return news.value
    },
    /** Reads the state after a new connection. Without this it is only read before the first command. */
    greet,
  }
}
