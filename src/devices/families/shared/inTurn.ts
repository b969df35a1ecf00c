import type { Outcome } from '../outcome'

interface Waiting<Change> {
  change: Change
  outcome: Promise<Outcome>
}

/**
 * Commands that carry all of a lamp's state go one at a time, so that none takes back what the one before has changed. What
 * is changed meanwhile goes out with the next one, together. What `stops` something doesn't wait.
 */
export function inTurn<Change extends object>(
  send: (change: Change) => Promise<Outcome>,
  stops: (change: Change) => boolean,
) {
  let last: Promise<unknown> = Promise.resolve()
  let underWay = {}
  let next: Waiting<Change> | undefined

  /** When all that was said before has been answered. */
  function after<T>(work: () => Promise<T>): Promise<T> {
    const done = last.then(work)
    last = done
    return done
  }

  async function carryOut(change: Change) {
    next = undefined
    underWay = change
    const outcome = await send(change)
    underWay = {}
    return outcome
  }

  function set(change: Change): Promise<Outcome> {
    const waiting = { ...next?.change, ...change }
    if (next) next.change = waiting
    if (stops(change)) return send({ ...underWay, ...waiting })
    if (next) return next.outcome
    const own = { change: waiting } as Waiting<Change>
    own.outcome = after(() => carryOut(own.change))
    next = own
    return own.outcome
  }

  return { after, set }
}
