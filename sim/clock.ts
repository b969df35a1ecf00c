/** The one clock of the simulated world. The page, the devices and the server all use it. */
export interface Clock {
  now(): number
  setTimeout(work: () => void, milliseconds: number): unknown
  clearTimeout(timer: unknown): void
  /** A long jump in time is in progress, so values for each second aren't needed. */
  isLeaping?(): boolean
}

/** The real clock. Looked up on each call, since a unit test may have replaced the global timers. */
export const ownClock: Clock = {
  now: () => Date.now(),
  setTimeout: (work, milliseconds) => setTimeout(work, milliseconds),
  clearTimeout: (timer) => clearTimeout(timer as number),
}

/** Repeats `work` until the returned function is called. The pause may differ from time to time. */
export function every(clock: Clock, pause: number | (() => number), work: () => void): () => void {
  let timer: unknown
  const start = () => {
    timer = clock.setTimeout(turn, typeof pause === 'number' ? pause : pause())
  }
  const turn = () => {
    start()
    work()
  }
  start()
  return () => clock.clearTimeout(timer)
}
