import { beginMoment } from './moment'

type Work<Given extends unknown[]> = (...given: Given) => void

/**
 * Known elsewhere as `debounce`: runs only the last call of a burst, `wait` milliseconds after it, so that a device
 * isn't flooded with commands. In a locked phone that may be hours later: then it doesn't run at all.
 */
export function throttle<Given extends unknown[]>(work: Work<Given>, wait = 1500): Work<Given> {
  let pending: ReturnType<typeof setTimeout> | undefined
  return (...given) => {
    const isInTime = beginMoment()
    clearTimeout(pending)
    pending = setTimeout(() => isInTime() && work(...given), wait)
  }
}

const keyOf = (given: unknown[]) => given[given.length - 1]

/**
 * Known elsewhere as `throttle`: runs a call at once if the last run was at least `wait` milliseconds ago. Otherwise
 * runs only the last call of a burst, `delay` milliseconds after it.
 *
 * `flush`: for calls whose last argument tells what they are about. Then a new call about something else doesn't drop
 * the waiting one, but lets it run first.
 */
export function debounce<Given extends unknown[]>(
  work: Work<Given>,
  wait: number,
  delay = wait,
  flush = false,
): Work<Given> {
  let lastRun = Date.now()
  let waiting: { given: Given; timer: ReturnType<typeof setTimeout> } | undefined
  const drop = () => {
    clearTimeout(waiting?.timer)
    waiting = undefined
  }
  const run = (given: Given) => {
    drop()
    lastRun = Date.now()
    work(...given)
  }
  return (...given) => {
    const rested = Date.now() - lastRun >= wait
    if (flush && waiting && keyOf(waiting.given) && keyOf(waiting.given) !== keyOf(given)) run(waiting.given)
    drop()
    if (rested) run(given)
    else waiting = { given, timer: setTimeout(() => run(given), delay) }
  }
}
