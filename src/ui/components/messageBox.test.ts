/*
 * Drives the one shared message box through the document on a faked clock, so that the pause of
 * 300 ms between two boxes can be stepped through. Queue, open box and pause outlast a test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { loadTexts } from '../../i18n'
import { messageBox } from './messageBox'

const box = () => document.querySelector<HTMLElement>('.dialog-box')
const tap = (selector: string) => document.querySelector<HTMLElement>(selector)?.click()
const later = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)

beforeEach(async () => {
  await loadTexts('en-us')
  vi.useFakeTimers()
})
afterEach(async () => {
  messageBox.close()
  // Closing doesn't end a running pause; a second of faked time does, before the real clock
  // returns.
  await later(1000)
  vi.useRealTimers()
})

it('asks one question after the other, and gives each its own answer', async () => {
  const answers = [
    messageBox.confirm({ message: 'Save?', showCancelButton: true }),
    messageBox.confirm({ message: 'Sure?', title: '' }),
  ]
  await later()
  expect(box()?.textContent).toMatch(/^Reminder.*Save\?/)
  tap('footer button')
  // 10 ms lie within the pause, so the second question still waits; 1000 more bring it up.
  await later(10)
  expect(document.body.textContent).not.toContain('Sure?')
  await later(1000)
  expect(box()?.textContent).toMatch(/^\s*Sure\?/)
  tap('.shade')
  expect(await Promise.all(answers)).toEqual(['cancel', 'close'])
})

it('drops what waits when its screen goes', async () => {
  const settled = vi.fn()
  for (const message of ['one', 'two']) messageBox.confirm({ message }).then(settled)
  await later()
  messageBox.close()
  await later(1000)
  expect(box()).toBeNull()
  // Closing drops both requests without settling them, so neither promise ever resolves.
  expect(settled).not.toHaveBeenCalled()
})
