/*
 * Checks which message explains a failed operation, and that a new connection is tried only where
 * the network is there but the device isn't connected. The toast is mocked, so just its argument
 * counts.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { useRoot } from '../../devices/store/root'
import { showOperationToast } from './operationToast'
import { toast } from './toast'

vi.mock('./toast')

beforeEach(() => {
  vi.clearAllMocks()
  setActivePinia(createPinia())
})

// The causes are tested in this order: without network the other two flags don't matter, and the
// caller's own text is left for when everything is reachable.
it.each([
  [{ networkState: false, connected: false, deviceOnline: false }, 'login_fail', 0],
  [{ networkState: true, connected: false, deviceOnline: false }, 'device_connect_fail', 1],
  [{ networkState: true, connected: true, deviceOnline: false }, 'device_offline', 0],
  [{ networkState: true, connected: true, deviceOnline: true }, 'sync_fail', 0],
])('with %j the user reads "%s"', ({ networkState, ...link }, text, connections) => {
  useRoot().networkState = networkState
  const connect = vi.fn()
  showOperationToast({ ...link, connect }, 'sync_fail')
  expect(toast).toHaveBeenCalledExactlyOnceWith(text)
  expect(connect).toHaveBeenCalledTimes(connections)
})
