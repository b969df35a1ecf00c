/*
 * Checks where the focus is after a screen with a header has been mounted. The screens are
 * attached to the document, because a detached element can't be focused.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import { h } from 'vue'
import HeaderTop from './HeaderTop.vue'

const open = (title: string, ...others: ReturnType<typeof h>[]) =>
  mount({ render: () => [...others, h(HeaderTop, { title })] }, { attachTo: document.body })

let screen: ReturnType<typeof open> | undefined
afterEach(() => screen?.unmount())

const focused = () => document.activeElement?.textContent

test('the title of each new screen gets the focus, also right after another screen', () => {
  screen = open('Alarms')
  expect(focused()).toBe('Alarms')
  screen.unmount()
  screen = open('Alarm')
  expect(focused()).toBe('Alarm')
})

test('an element that already has the focus keeps it', () => {
  // The input comes before the header, so its mounted hook runs first and the focus is already
  // taken.
  screen = open('Log in', h('input', { onVnodeMounted: ({ el }) => el?.focus() }))
  expect(document.activeElement).toBe(screen.get('input').element)
})
