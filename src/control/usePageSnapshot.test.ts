/*
 * Mounts a small router with a page that uses `usePageSnapshot`, and checks where the user ends up
 * after trying to leave it. Changing `alarm.hour` stands for an edit, and the mocked `save`
 * decides whether saving works. Time is faked, so nothing that waits for a timer goes on until
 * `settle` is called.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { createMemoryHistory, createRouter, type Router, RouterView } from 'vue-router'
import { loadTexts } from '../i18n'
import { connectRouter } from '../ui/navigation'
import { usePageSnapshot } from './usePageSnapshot'

const save = vi.fn<() => Promise<boolean>>()
/**
 * Shared by the tests and edited in place, so `beforeEach` must reset the hour before the page
 * takes its snapshot.
 */
const alarm = reactive({ hour: 7 })
let router: Router

const shown = () => router.currentRoute.value.path
const question = () => document.querySelector('[role=dialog]')
const tap = (text: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === text)?.click()
const settle = () => vi.advanceTimersByTimeAsync(1000)

beforeEach(async () => {
  await loadTexts('en-us')
  vi.useFakeTimers()
  save.mockReset()
  alarm.hour = 7
  const page = (path: string) => ({ path, component: { render: () => path } })
  const alarmPage = {
    setup() {
      usePageSnapshot({ formData: () => alarm, save })
      return () => 'alarm'
    },
  }
  router = createRouter({
    history: createMemoryHistory(),
    routes: [page('/lamp'), page('/music'), { path: '/alarm', component: alarmPage }],
  })
  connectRouter(router)
  // This entry lies below `/alarm` in the history, so going back from there leads to `/lamp`.
  await router.push('/lamp')
  mount(RouterView, { global: { plugins: [router] } })
  await router.push('/alarm')
})
enableAutoUnmount(afterEach)
afterEach(() => {
  vi.useRealTimers()
})

it('opens another page without a question if nothing has changed', async () => {
  await router.push('/music')
  expect(shown()).toBe('/music')
})

it.each([
  ['No', 0],
  ['Yes', 1],
])('asks whether to save changes, and goes one page back after the answer "%s"', async (answer, saves) => {
  alarm.hour = 6
  await router.push('/music')
  // The second attempt comes while the question is open. It must be blocked too, without another
  // question.
  await router.push('/music')
  await settle()
  expect(shown()).toBe('/alarm')
  save.mockResolvedValue(true)
  tap(answer)
  await settle()
  // `/lamp` rather than `/music`: leaving goes back, and not on to the page that was asked for.
  expect([shown(), save.mock.calls.length, question()]).toEqual(['/lamp', saves, null])
})

it('goes back without saving when the question is closed without an answer', async () => {
  alarm.hour = 6
  await router.push('/music')
  await settle()
  question()?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  await settle()
  expect([shown(), save.mock.calls.length, question()]).toEqual(['/lamp', 0, null])
})

it('stays on the page when saving fails, and asks again', async () => {
  alarm.hour = 6
  save.mockResolvedValue(false)
  // A failed save must leave the changes marked as unsaved; otherwise the second attempt would
  // leave without a question.
  for (const attempt of [1, 2]) {
    await router.push('/music')
    await settle()
    tap('Yes')
    await settle()
    expect([shown(), save.mock.calls.length]).toEqual(['/alarm', attempt])
  }
})
