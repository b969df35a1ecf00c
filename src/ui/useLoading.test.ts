/*
 * Checks what a screen sees of useLoading while answers are slow, missing, lost or out of date.
 * The composable runs in an effect scope, loads once as soon as it is opened, and follows the
 * simulated phone's network, which needs followNetwork before it. The tests move the time on
 * around the limit of 15 seconds.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass } from '../../tests/world'
import { followNetwork } from '../store/followPhone'
import { wait } from './lifetime'
import { useLoading } from './useLoading'

let world: World
let screen: ReturnType<typeof effectScope>
const open = <Data>(...given: Parameters<typeof useLoading<Data>>) =>
  screen.run(() => useLoading(...given)) as ReturnType<typeof useLoading<Data>>

beforeEach(() => {
  world = openWorld()
  followNetwork()
  screen = effectScope()
})
afterEach(() => screen.stop())

test('after a long wait the user reads that it failed, and a late answer is still shown', async () => {
  const { data, failed } = open(() => wait(20_000).then(() => 'nights'))
  await pass(14_000)
  expect([failed.value, data.value]).toEqual([false, undefined])
  // Now 16 seconds have passed, one more than the limit. The answer comes at 20 and takes the
  // failure away again.
  await pass(2000)
  expect([failed.value, data.value]).toEqual([true, undefined])
  await pass(5000)
  expect([failed.value, data.value]).toEqual([false, 'nights'])
})

test('it loads again by itself when the network is back, and explains only the failures after a tap', async () => {
  const explain = vi.fn()
  const server = { works: false }
  const { data, failed, load } = open(async () => server.works && 'nights', { explain })
  // Opening counts like a tap, so its first failure is explained. The repeated tries in this
  // minute add no further call.
  await pass(60_000)
  expect([failed.value, explain.mock.calls.length]).toEqual([true, 1])
  load()
  expect(failed.value).toBe(false)
  await pass(60_000)
  expect([failed.value, explain.mock.calls.length]).toEqual([true, 2])
  world.phone.change({ network: 0 })
  server.works = true
  await pass(60_000)
  expect(data.value).toBe(undefined)
  world.phone.change({ network: 2 })
  await pass(100)
  expect([failed.value, data.value]).toEqual([false, 'nights'])
})

test('when an answer is lost, it loads again as soon as the network is back', async () => {
  // The current call is counted already, so the first promise stays open for good and the second
  // has the answer.
  const ask = vi.fn(() => (ask.mock.calls.length > 1 ? Promise.resolve('nights') : new Promise<string>(() => {})))
  const { data } = open(ask)
  await pass(20_000)
  world.phone.change({ network: 0 })
  await pass(20_000)
  expect(ask).toHaveBeenCalledOnce()
  world.phone.change({ network: 2 })
  await pass(100)
  expect(data.value).toBe('nights')
})

test('an answer for the month before is neither kept nor shown late', async () => {
  const month = ref(3)
  const { data } = open(
    () => {
      // The month is read before the wait, so an answer names the month it was asked for, and
      // month 3 takes 3 seconds.
      const asked = month.value
      return wait(1000 * asked).then(() => asked)
    },
    { of: month },
  )
  await pass(4000)
  expect(data.value).toBe(3)
  month.value = 4
  await pass(100)
  expect(data.value).toBe(undefined)
  month.value = 2
  // Both answers arrive in this time, the one for 2 first and the one for 4 about two seconds
  // later. The late one must not replace it.
  await pass(5000)
  expect(data.value).toBe(2)
})
