/*
 * Plays through the back key, the `inert` state and the focus with sheets and questions on a page,
 * against a simulated phone. Each test starts with the Height sheet open, opened from its row. The
 * refs of the sheets outlive a test, so they are closed after each one.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type Ref, ref } from 'vue'
import type { World } from '../../../sim/world'
import { openWorld, pass } from '../../../tests/world'
import { loadTexts, unchecked } from '../../i18n'
import { ask } from '../alerts/ask'
import { useBackKey } from '../useBackKey'
import QvPopup from './QvPopup.vue'

let world: World
const leave = vi.fn()
let page = effectScope()
let app: HTMLElement
let screen: ReturnType<typeof mount>

/** A page with rows that open sheets. The row "Delete" is gone afterwards. */
const sheets: Record<string, Ref<boolean>> = { Height: ref(false), Delete: ref(false) }
/**
 * Nothing sets this back to false, so a test that needs the Delete row must run before the one
 * that removes it.
 */
const isDeleted = ref(false)
const Page = {
  components: { QvPopup },
  // A template unwraps only top-level refs. So `isDeleted` is used directly, while the refs inside
  // `sheets` need `.value`.
  setup: () => ({ sheets, isDeleted }),
  template: `
    <h1 tabindex="-1">Me</h1>
    <template v-for="(open, name) in sheets">
      <button v-if="name !== 'Delete' || !isDeleted" @click="open.value = true">{{ name }}</button>
      <QvPopup v-model="open.value" :name="name + '?'"><input></QvPopup>
    </template>`,
}

/**
 * A sheet is recognised by its label, such as "Height?", and a row or the title by its text.
 */
const focused = () => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent
const back = async (presses = 1) => {
  // All presses happen before any time passes, so two of them reach the same open alert.
  for (let press = 0; press < presses; press++) world.phone.pressBack()
  await pass(1000)
}

async function open(name: string) {
  const button = [...app.querySelectorAll('button')].find(({ textContent }) => textContent === name)
  // A click from a script doesn't move the focus, so the row gets it first, as the place to return
  // to.
  button?.focus()
  button?.click()
  await pass(1000)
}

beforeEach(async () => {
  await loadTexts('en-us')
  world = openWorld()
  app = document.body.appendChild(document.createElement('div'))
  app.id = 'app'
  leave.mockReset()
  // Gives `useBackKey` an effect scope outside a component, which is stopped after the test.
  page = effectScope()
  page.run(() => useBackKey(leave))
  screen = mount(Page, { attachTo: app })
  await open('Height')
})
afterEach(() => {
  for (const open of Object.values(sheets)) open.value = false
  page.stop()
  app.remove()
})

it('with a question above a sheet the back key closes first the question and then the sheet, and restores the focus', async () => {
  const answer = ask({ content: unchecked('Sure?') })
  await pass(1000)
  // The page and exactly one popup are inert: the sheet lies below the question, which must stay
  // usable.
  expect([app.hasAttribute('inert'), document.querySelectorAll('.qv-popup[inert]').length]).toEqual([true, 1])
  await back()
  expect([await answer, focused(), leave.mock.calls.length]).toEqual(['hidden', 'Height?', 0])
  await back()
  expect([app.hasAttribute('inert'), focused(), leave.mock.calls.length]).toEqual([false, 'Height', 0])
  await back()
  expect(leave).toHaveBeenCalledOnce()
})

it('takes two quick presses of the back key as one, so that only one question closes', async () => {
  const answers = [ask({ content: unchecked('Sure?') }), ask({ content: unchecked('Really?') })]
  await pass(1000)
  // The first press removes the first question, and the next one appears only after a pause of 300
  // ms. `back` then lets 1000 ms pass, so "Really?" is visible.
  await back(2)
  expect([await answers[0], document.body.textContent]).toEqual(['hidden', expect.stringContaining('Really?')])
  await back()
  expect(await answers[1]).toBe('hidden')
})

it('sets the focus to the page’s title if the row that opened the sheet is gone', async () => {
  await back()
  await open('Delete')
  // The row goes while its sheet is open, which leaves no button to return to. The title can take
  // the focus because of its `tabindex`.
  isDeleted.value = true
  await back()
  expect(focused()).toBe('Me')
})

it('restores the focus on the page also when the sheet follows a question', async () => {
  await back()
  const button = app.querySelectorAll('button')[0]
  button.focus()
  ask({ content: unchecked('Sure?') }).then(() => {
    sheets.Height.value = true
  })
  await pass(1000)
  // This button disappears with the question. The sheet that opens next must still lead back to
  // the Height row, which had the focus before both.
  document.querySelector<HTMLElement>('[role=dialog] button')?.focus()
  await back()
  expect(focused()).toBe('Height?')
  await back()
  expect(focused()).toBe('Height')
})

it('is removed with its page', async () => {
  // The sheet is still open here, so the unmounting has to remove the dialog and free the page
  // from `inert`.
  screen.unmount()
  await pass(1000)
  expect([app.hasAttribute('inert'), document.querySelector('[role=dialog]')]).toEqual([false, null])
  await back()
  expect(leave).toHaveBeenCalledOnce()
})
