/*
 * Checks which text each link state leads to, and that only an offline device is connected again.
 * No texts are loaded, so `t` returns the key and the table can list keys.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '../ui/components/toast'
import { showOperationToast } from './operationToast'

vi.mock('../ui/components/toast')

beforeEach(() => {
  vi.clearAllMocks()
})

it.each([
  ['cutOff', 'login_fail', 0],
  ['connecting', 'device_connect_fail', 0],
  ['offline', 'device_offline', 1],
  ['connected', 'sync_fail', 0],
] as const)('where the device is %s the user reads "%s"', (state, text, connections) => {
  const connect = vi.fn()
  showOperationToast({ state, connect, end: () => {} }, 'sync_fail')
  expect(toast).toHaveBeenCalledExactlyOnceWith(text)
  expect(connect).toHaveBeenCalledTimes(connections)
})
