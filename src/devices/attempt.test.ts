import { expect, test, vi } from 'vitest'
import { openWorld, pass } from '../../tests/world'
import { MS_PER_MINUTE } from '../platform/time/units'
import { Attempt } from './attempt'

test('an attempt whose time is over after a phone call gets the whole time again', async () => {
  openWorld()
  const attempt = new Attempt()
  attempt.limit(2 * MS_PER_MINUTE)
  await pass(MS_PER_MINUTE)
  // The page's timers have stood still for ten minutes.
  vi.setSystemTime(Date.now() + 10 * MS_PER_MINUTE)
  await pass(2 * MS_PER_MINUTE)
  expect(attempt.shown.outcome).toBeUndefined()
  await pass(MS_PER_MINUTE)
  expect(attempt.shown.outcome).toBe('failed')
})
