import { onForegroundChange } from './bridge/phone'
import { bus } from './events/bus'
import { hasNetwork } from './kit/phoneWifi'

interface Options {
  /** The first and the longest pause, in milliseconds. */
  pause?: number
  longest?: number
  /** Whether a try can succeed now. By default it needs a network. */
  can?: () => boolean
  /** Runs again also after a success when the user or the network comes back: something may have changed meanwhile. */
  onReturn?: boolean
  /** Runs again this long after a success, in milliseconds. */
  every?: number
}

/**
 * Repeats a request until it succeeds, that is, until `work` resolves with true.
 *
 * The phone may lie there for a whole night without network, or with a server that refuses. So everything that repeats
 * itself does it here: each pause is twice as long as the one before, up to ten minutes, and nothing is repeated in the
 * background. When the user or the network comes back, the next try begins at once.
 */
export function keepTrying(
  work: () => Promise<boolean>,
  { pause: first = 5000, longest = 600_000, can = hasNetwork, onReturn = false, every }: Options = {},
) {
  let pause = first
  let timer: ReturnType<typeof setTimeout> | undefined
  let tries = 0
  /** The last try has failed, its success is over (`lose`), or its answer may be lost (`doubt`). */
  let needsAnother = false
  /** The time of the last success, unless that is lost. */
  let succeededAt: number | undefined
  let isHere = true
  let isStopped = false

  function plan(wait: number) {
    clearTimeout(timer)
    timer = setTimeout(() => (can() ? tryOnce() : planNext()), wait)
  }

  function planNext() {
    plan(pause)
    pause = Math.min(2 * pause, longest)
  }

  async function tryOnce() {
    clearTimeout(timer)
    const own = ++tries
    const isDone = await work()
    // A newer try has begun, or nobody waits for it any more.
    if (own !== tries || isStopped) return
    needsAnother = !isDone
    if (isDone) succeededAt = Date.now()
    if (!isHere) return
    if (!isDone) return planNext()
    if (!every) return
    pause = first
    plan(every)
  }

  /** Tries at once, and begins again with the shortest pause. */
  function start() {
    pause = first
    return tryOnce()
  }

  /** Tries at once, for the newest state. Does nothing while a failed try is being repeated. */
  const renew = () => needsAnother || start()

  /** The next try begins after the pause. A running one no longer counts. */
  function planAnother() {
    if (isStopped) return
    tries++
    needsAnother = true
    planNext()
  }

  /** For a first try outside of this function that has failed: the next one begins after the pause. */
  function tryLater() {
    pause = first
    planAnother()
  }

  /**
   * The answer may be lost. The try goes on, since it may also be slow, but when the user or the network comes back,
   * the next one begins.
   */
  function doubt() {
    needsAnother = true
  }

  /**
   * The last success is over, for example because a connection was lost: the next try begins after a pause. It is the
   * shortest one only if the success has lasted longer than that, so that nothing repeats itself quickly all night.
   */
  function lose() {
    if (succeededAt !== undefined && Date.now() - succeededAt > first) pause = first
    succeededAt = undefined
    planAnother()
  }

  const stopListening = [
    onForegroundChange((foreground) => {
      isHere = foreground
      if (!isHere) clearTimeout(timer)
      else if (needsAnother || onReturn) start()
    }),
    bus.on('network', (isThere) => isThere && (needsAnother || onReturn) && start()),
  ]

  function stop() {
    isStopped = true
    clearTimeout(timer)
    for (const stopOne of stopListening) stopOne()
  }

  return { start, renew, tryLater, doubt, lose, stop }
}
