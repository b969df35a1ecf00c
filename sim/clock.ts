/** The one clock of the simulated world: the page, the devices and the server live by it. */
export interface Clock {
  now(): number
  setTimeout(work: () => void, milliseconds: number): unknown
  clearTimeout(timer: unknown): void
}

/** The clock of whoever runs the world; a unit test may have replaced its timers. */
export const ownClock: Clock = {
  now: () => Date.now(),
  setTimeout: (work, milliseconds) => setTimeout(work, milliseconds),
  clearTimeout: (timer) => clearTimeout(timer as number),
}

/** Repeats until the answered function is called. */
export function every(clock: Clock, milliseconds: number, work: () => void): () => void {
  let timer: unknown
  const turn = () => {
    timer = clock.setTimeout(turn, milliseconds)
    work()
  }
  timer = clock.setTimeout(turn, milliseconds)
  return () => clock.clearTimeout(timer)
}
