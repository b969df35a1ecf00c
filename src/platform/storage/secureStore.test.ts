/*
 * Runs the secure store against a simulated phone whose memory holds one account. Time moves on
 * through `pass`, so a request has to be started first and awaited after enough time has passed.
 * Faults set for the topic make the phone silent or late.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { World } from '../../../sim/world'
import { openWorld, pass } from '../../../tests/world'
import { secureStore } from './secureStore'

const TOPIC = 'secure/get'

let world: World

beforeEach(() => {
  world = openWorld()
  world.phone.memory.secure.account = 'moonlight1'
})

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a value can be read until it is removed, and is never logged', async () => {
  const lines = (['log', 'warn'] as const).map((level) => vi.spyOn(console, level))
  const kept = secureStore.set('home_pwd', 'starlight2').then(() => secureStore.get('home_pwd'))
  await pass(100)
  expect(await kept).toBe('starlight2')
  const removed = secureStore.remove('home_pwd')
  await pass(100)
  expect(await removed).toBe(true)
  expect(world.phone.memory.secure).toEqual({ account: 'moonlight1' })
  expect(JSON.stringify(lines.map(({ mock }) => mock.calls))).not.toContain('starlight2')
})

test('a request without an answer ends with an empty text, and ends no other request', async () => {
  // The fault is limited to one request, so the second one gets its answer.
  world.faults.set(TOPIC, { silent: true }, 1)
  const answers: string[] = []
  secureStore.get('account').then((value) => answers.push(value))
  await pass(1500)
  // The first request ends at 2000 ms, the second is asked at 1500 and answered at 2500. The first
  // timeout must leave the second subscription working.
  world.faults.set(TOPIC, { late: 1000 })
  secureStore.get('account').then((value) => answers.push(value))
  await pass(499)
  expect(answers).toEqual([])
  await pass(1)
  expect(answers).toEqual([''])
  await pass(500)
  expect(answers).toEqual(['', 'moonlight1'])
})

test('after the timeout the page unsubscribes', async () => {
  world.faults.set(TOPIC, { silent: true })
  secureStore.get('account')
  await pass(1999)
  expect(world.phone.subscribed).toContain(`response/${TOPIC}`)
  await pass(1)
  expect(world.phone.subscribed).not.toContain(`response/${TOPIC}`)
})
