/*
 * Checks with fake timers when the calls of a burst run, and with which arguments.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { debounce, throttle } from './callRate'

let start: number
let runs: string[]
/** Records each run: its arguments, and the milliseconds since the start. */
const remember = (...given: (string | number)[]) => runs.push([...given, Date.now() - start].join(' '))

async function callAt(times: number[], call: (time: number) => void) {
  for (const time of times) {
    // The times count from the start, so this advances by just the difference.
    await vi.advanceTimersByTimeAsync(start + time - Date.now())
    call(time)
  }
  await vi.advanceTimersByTimeAsync(10_000)
}

beforeEach(() => {
  vi.useFakeTimers()
  start = Date.now()
  runs = []
})
afterEach(() => {
  vi.useRealTimers()
})

test('throttle runs only the last call of a burst', async () => {
  const send = throttle(remember, 150)
  await callAt([0, 100, 200, 1000], send)
  expect(runs).toEqual(['200 350', '1000 1150'])
})

test('debounce runs a call at once after a pause, and only the last one of a burst', async () => {
  const send = debounce(remember, 2000, 300)
  await callAt([100, 200, 2500, 2600, 2700], send)
  // The creation counts as a run, so the call at 100 has to wait. At 2500 exactly 2000 ms have
  // passed since the run at 500, which is enough.
  expect(runs).toEqual(['200 500', '2500 2500', '2700 3000'])
})

test('with flush a waiting call runs first if the new one has another last argument', async () => {
  const send = debounce(remember, 2000, 300, true)
  await callAt([100, 200, 300, 2250], (time) => send(time, time === 300 ? 'stop' : 'play'))
  // At 300 "stop" pushes out the waiting "play". At 2250 just 1650 ms have passed since the last
  // run.
  expect(runs).toEqual(['200 play 300', '300 stop 600', '2250 play 2550'])
})
