/*
 * Mounts the line with a link that is already offline and checks one status element twice: empty
 * at first, then with its text after 200 ms of faked time.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { DEVICE_TYPE_R600 } from '../../devices/kinds/codes'
import type { DeviceLink } from '../../devices/links/deviceLink'
import { loadTexts } from '../../i18n'
import ConnectionLine from './ConnectionLine.vue'

afterEach(() => void vi.useRealTimers())

test('a screen reader hears that the monitor is lost, since the status is there before its text', async () => {
  await loadTexts('en-us')
  vi.useFakeTimers()
  const link: DeviceLink = { state: 'offline', connect: async () => false, end() {} }
  // This element is kept for both checks, so a status that was replaced instead of filled would
  // fail.
  const status = mount(ConnectionLine, { props: { kind: DEVICE_TYPE_R600, link } }).get('[role=status]')
  expect(status.text()).toBe('')
  await vi.advanceTimersByTimeAsync(200)
  expect(status.text()).toBe('Device Offline')
})
