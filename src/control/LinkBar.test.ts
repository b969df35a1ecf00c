/*
 * Mounts the bar with a hand-made link and follows the text of one status element while the link's
 * state changes. The element is fetched only once, because screen readers announce changes in a
 * live region that already exists.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { DEVICE_TYPE_QL461 } from '../devices/kinds/codes'
import type { DeviceLink } from '../devices/links/deviceLink'
import { loadTexts } from '../i18n'
import LinkBar from './LinkBar.vue'

afterEach(() => void vi.useRealTimers())

test('a screen reader hears that the device is lost, since the status is there before its text', async () => {
  await loadTexts('en-us')
  vi.useFakeTimers()
  // `connect` never settles, so the state changes only where the test sets it.
  const link = reactive({ state: 'offline', connect: () => new Promise(() => {}) }) as DeviceLink
  const status = mount(LinkBar, { props: { kind: DEVICE_TYPE_QL461, link } }).get('[role=status]')
  expect(status.text()).toBe('')
  await vi.advanceTimersByTimeAsync(200)
  expect(status.text()).toBe('Device Connection Failed')
  Object.assign(link, { state: 'cutOff' })
  await vi.advanceTimersByTimeAsync(0)
  expect(status.text()).toBe('No Network Connection')
})
