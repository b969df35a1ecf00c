import { afterEach, expect, test, vi } from 'vitest'
import { nextReminderTimestamp } from './sleepReminder'

afterEach(() => {
  vi.useRealTimers()
})

test.each([
  ['21:00:00', '2024-03-08T22:00:00'],
  ['21:59:40', '2024-03-08T22:00:40'],
  ['22:00:30', '2024-03-08T22:00:30'],
  ['22:01:00', '2024-03-09T22:00:00'],
])('at %s the clock next shows ten at %s', (now, next) => {
  vi.useFakeTimers({ now: new Date(`2024-03-08T${now}`) })
  expect(nextReminderTimestamp(22, 0)).toBe(new Date(next).getTime() / 1000)
})
