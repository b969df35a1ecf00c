/*
 * Checks how an attempt ends: by an error, or because the user leaves during it or before it
 * starts. An effect scope plays the screen, and stopping it means leaving. The loading layer is
 * shared by all tests.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { loading } from '../components/loading'
import { useAttempt } from './useAttempt'

let screen: EffectScope

const covered = () => document.querySelector('.loading') !== null
const toasted = () => document.querySelector('.qv-toast')?.textContent
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
const begin = () => screen.run(useAttempt) as ReturnType<typeof useAttempt>

beforeEach(() => {
  vi.useFakeTimers()
  screen = effectScope()
})
afterEach(async () => {
  loading.close()
  await pass(10_000)
  vi.useRealTimers()
})

it('closes the loading layer also after an unexpected error', async () => {
  const { busy, run } = begin()
  const broken = run(async () => {
    await pass(10)
    expect(covered()).toBe(true)
    throw new Error('unexpected answer')
  })
  await expect(broken).rejects.toThrow('unexpected answer')
  // An error skips the 500 ms that the layer otherwise stays, so 300 are enough for it to close
  // and fade.
  await pass(300)
  expect([busy.value, covered()]).toEqual([false, false])
})

it('after the user has left it shows no message, and doesn’t close the loading layer of the next screen', async () => {
  const { run } = begin()
  run(async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    return 'Request Timeout'
  })
  screen.stop()
  await pass(10)
  loading.open()
  // The attempt answers after 1000 ms, when its screen is long gone. Its message and its closing
  // of the layer must both fail to happen.
  await pass(2000)
  expect([covered(), toasted()]).toEqual([true, undefined])
})

it('doesn’t start if the user leaves before', async () => {
  const attempt = vi.fn(async () => undefined)
  // The scope stops during the delay of 1000 ms, so neither the attempt nor the layer begins.
  begin().run(attempt, 1000)
  screen.stop()
  await pass(2000)
  expect([attempt.mock.calls, covered()]).toEqual([[], false])
})
