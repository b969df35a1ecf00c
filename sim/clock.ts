/** The one clock of the simulated world. The page, the devices and the server all use it. */
export interface Clock {
  now(): number
  setTimeout(work: () => void, milliseconds: number): unknown
  clearTimeout(timer: unknown): void
}

/** The real clock. Looked up on each call, since a unit test may have replaced the global timers. */
export const ownClock: Clock = {
  now: () => Date.now(),
  setTimeout: (work, milliseconds) => setTimeout(work, milliseconds),
  clearTimeout: (timer) => clearTimeout(timer as number),
}

/** Repeats `work` until the returned function is called. */
export function every(clock: Clock, milliseconds: number, work: () => void): () => void {
  let timer: unknown
  const turn = () => {
    timer = clock.setTimeout(turn, milliseconds)
    work()
  }
  timer = clock.setTimeout(turn, milliseconds)
  return () => clock.clearTimeout(timer)
}
