import { expect, test, vi } from 'vitest'
import { openWorld, pass } from '../../tests/world'
import { Attempt } from './attempt'

const MINUTE = 60_000

test('an attempt whose time is over after a phone call gets the whole time again', async () => {
  openWorld()
  const attempt = new Attempt()
  attempt.limit(2 * MINUTE)
  await pass(MINUTE)
  // The page's timers have stood still for ten minutes.
  vi.setSystemTime(Date.now() + 10 * MINUTE)
  await pass(2 * MINUTE)
  expect(attempt.shown.outcome).toBeUndefined()
  await pass(MINUTE)
  expect(attempt.shown.outcome).toBe('failed')
})
