/*
 * Opens alerts on the simulated phone, and checks what the user sees and how the promise of each
 * alert settles. Alerts wait in line, so only one box is in the document at a time, and `later`
 * lets enough time pass for the next one to appear. Each test starts on the lamp page and ends by
 * leaving it, which removes alerts that are still open and keeps them out of the next test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { World } from '../../../sim/world'
import { openWorld, pass } from '../../../tests/world'
import { DEVICE_TYPE_W319T_MATTRESS, DEVICE_TYPE_W540A } from '../../devices/kinds/codes'
import { loadTexts, unchecked } from '../../i18n'
import { connectRouter, replace } from '../navigation'
import { useBackKey } from '../useBackKey'
import { ask } from './ask'
import { askConsent } from './consent'
import { explainConnection } from './deviceQuestions'

let world: World

const box = () => document.querySelector('[role=dialog]')
/**
 * In the order of the footer. With a `cancel` text, index 0 cancels and index 1 confirms; without
 * one, index 0 is the confirmation.
 */
const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('[role=dialog] footer button')]
const labels = () => buttons().map((button) => button.textContent?.trim())
/**
 * The default of one second outlasts the pause between two alerts, while the 10 milliseconds used
 * below end within it.
 */
const later = (milliseconds = 1000) => pass(milliseconds)

const page = (path: string) => ({ path, component: { render: () => path } })
const router = createRouter({ history: createMemoryHistory(), routes: ['/', '/lamp', '/music'].map(page) })
connectRouter(router)

beforeEach(async () => {
  await loadTexts('en-us')
  world = openWorld()
  await replace('/lamp')
})
afterEach(async () => {
  await replace('/')
  await later()
})

it('dims the phone’s own controls while an alert is open, and resolves with the answer', async () => {
  const answer = ask({ content: 'download_music_no_wifi', cancel: 'give_up' })
  // One tick is enough here, because no alert was closed just before.
  await nextTick()
  expect(labels()).toEqual(['Cancel', 'confirm'])
  expect(world.phone.masked).toBe(true)
  buttons()[1].click()
  expect(await answer).toBe('confirm')
  await later()
  expect([box(), world.phone.masked]).toEqual([null, false])
})

it('waits before the next alert, so that a double tap doesn’t hit it', async () => {
  const answers = [
    ask({ content: unchecked('Save?'), cancel: 'no' }),
    ask({ content: unchecked('Sure?'), closeOnClickModal: true }),
  ]
  await later()
  buttons()[0].click()
  await later(10)
  expect(document.body.textContent).not.toContain('Sure?')
  await later()
  expect(box()?.textContent).toContain('Sure?')
  // This alert has no cancel button. The tap beside the box counts as "cancel" because of
  // `closeOnClickModal`.
  document.querySelector<HTMLElement>('.shade')?.click()
  expect(await Promise.all(answers)).toEqual(['cancel', 'cancel'])
})

it('the back key closes one alert with each press, but not an alert that must be answered', async () => {
  const goBack = vi.fn()
  // The scope plays the part of a mounted screen, so that `stop` can later release its back key as
  // closing the screen would.
  const screen = effectScope()
  screen.run(() => useBackKey(goBack))
  const answers = [ask({ content: unchecked('Save?'), cancel: 'no' }), ask({ content: unchecked('Sure?') })]
  for (const _ of answers) {
    await later()
    world.phone.pressBack()
  }
  // The back key gives "hidden", which a caller can tell from "cancel", even for the alert that
  // has a cancel button.
  expect(await Promise.all(answers)).toEqual(['hidden', 'hidden'])
  ask({ content: unchecked('Update'), mustAnswer: true })
  await later()
  world.phone.pressBack()
  await later()
  // The alert swallows the press: it stays open, and the screen beneath doesn't go back either.
  expect([box()?.textContent, goBack.mock.calls.length]).toEqual([expect.stringContaining('Update'), 0])
  buttons()[0].click()
  await later()
  // The alert is gone, but the screen's own use of the back key keeps the controls masked until
  // its scope stops.
  expect(world.phone.masked).toBe(true)
  world.phone.pressBack()
  expect(goBack).toHaveBeenCalledOnce()
  screen.stop()
  expect(world.phone.masked).toBe(false)
})

it('removes the alerts of a closed screen, and their promises never settle', async () => {
  const settled = vi.fn()
  // The first alert is open and the second still waits, so leaving the page has to remove both
  // kinds.
  for (const content of ['one', 'two']) ask({ content: unchecked(content) }).then(settled)
  await later()
  await replace('/music')
  await later()
  expect(box()).toBeNull()
  expect(settled).not.toHaveBeenCalled()
})

it('the user can’t avoid the terms, even with another alert, another screen, or a phone that doesn’t close the app', async () => {
  ask({ content: unchecked('Save?') })
  await later()
  // The phone won't answer the request to close the app, so the page lives on after "Not to use"
  // and the terms must still be there.
  world.faults.set('other/exitApp', { silent: true })
  askConsent()
  await later()
  // The terms have taken the place of the open "Save?" alert instead of waiting behind it.
  expect(labels()).toEqual(['Not to use', 'Accept'])
  await replace('/music')
  // Asked a second time while the terms are still open. One "Accept" must be enough, since no box
  // may be left at the end.
  askConsent()
  buttons()[0].click()
  await later()
  buttons()[1].click()
  await later()
  expect(box()).toBeNull()
  expect(localStorage.getItem('agree_license')).toBe('1')
})

it('shows names that users have chosen as plain text', async () => {
  const name = '<img src=x onerror=alert(1)>'
  // The name takes both ways into the box, as the title and as a value inserted into a translated
  // text.
  ask({ title: unchecked(name), content: 'bind_success_msg', values: { value: name } })
  await later()
  expect(box()?.textContent).toContain(name)
  expect(box()?.querySelector('img')).toBeNull()
})

it('disables the confirmation until the answer is complete', async () => {
  const complete = ref(false)
  // A function rather than a value, so that the open alert follows the change of `complete`
  // without being asked again.
  ask({ content: unchecked('Agree?'), isComplete: () => complete.value })
  await later()
  expect(buttons()[0].disabled).toBe(true)
  complete.value = true
  await nextTick()
  expect(buttons()[0].disabled).toBe(false)
})

// Both kinds get two buttons, but only the first kind is offered another attempt; the second is
// sent to the help instead.
it.each([
  ['a pillow that may try again', DEVICE_TYPE_W540A, ['Cancel', 'Reconnect now']],
  ['a pillow with a code of its own', DEVICE_TYPE_W319T_MATTRESS, ['Check Help', 'confirm']],
])('offers the right next step for %s', async (_, kind, expected) => {
  explainConnection(kind)
  await later()
  expect(labels()).toEqual(expected)
})
