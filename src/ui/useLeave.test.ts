/*
 * Checks how often and when useLeave goes back, with a simulated phone and a spy on history.back.
 * Each test opens it in an effect scope that stands for the page, and stopping the scope is the
 * user's leaving. `pass` moves the time on, past the limits for saving and for patience.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass } from '../../tests/world'
import { useLeave } from './useLeave'

let world: World
let page: ReturnType<typeof effectScope>

const back = vi.spyOn(history, 'back')
const covered = () => document.querySelector('.loading') !== null
const open = (...given: Parameters<typeof useLeave>) =>
  page.run(() => useLeave(...given)) as ReturnType<typeof useLeave>
/** A slow server. */
const slowly = () => new Promise((resolve) => setTimeout(resolve, 2000))

beforeEach(() => {
  back.mockClear()
  world = openWorld()
  page = effectScope()
})
afterEach(() => page.stop())

it('saves once and goes back once, also after several taps', async () => {
  const save = vi.fn(slowly)
  const { leave, leaveBy } = open(save)
  leave()
  world.phone.pressBack()
  leaveBy(() => history.back())
  await pass(1000)
  expect([covered(), back.mock.calls.length]).toEqual([true, 0])
  // Only 1 of the 3 seconds of patience is over, so this press ends nothing and the save finishes
  // after 2.
  world.phone.pressBack()
  await pass(2000)
  expect([covered(), save.mock.calls.length, back.mock.calls.length]).toEqual([false, 1, 1])
})

it('doesn’t go back again if the user has left already', async () => {
  open(slowly).leave()
  // For example after a request that has succeeded late.
  const { leave } = open()
  // One leave is still saving when the page ends, and the other starts only afterwards. Neither
  // may go back.
  page.stop()
  leave()
  await pass(3000)
  expect(back).not.toHaveBeenCalled()
})

it('leaves the page also when the server doesn’t answer, and sooner when the user goes back again', async () => {
  open(() => new Promise(() => {})).leave()
  await pass(16_000)
  expect(back).toHaveBeenCalledOnce()

  const { leave } = open(() => new Promise(() => {}))
  leave()
  // After 3 seconds a further leave ends the waiting, long before the limit of 15.
  await pass(4000)
  expect(back).toHaveBeenCalledOnce()
  leave()
  await pass(100)
  expect(back).toHaveBeenCalledTimes(2)
})

it('stays on the page when saving fails, and tries again when the user goes back again', async () => {
  // The mock counts the current call too, so the first save gives false and the second true.
  const save = vi.fn(async () => save.mock.calls.length > 1)
  const { leave } = open(save)
  for (const isLeft of [false, true]) {
    leave()
    await pass(100)
    expect([covered(), back.mock.calls.length]).toEqual([false, Number(isLeft)])
  }
})
