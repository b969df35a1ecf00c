import type { TcpApi } from '../../src/platform/kit/tcpApi'
import type { Family, ServerOperation } from './commands'
import type { Device } from './device'

/** What every device on the device server answers and tells. */
export const onServer: Family<Device, TcpApi, ServerOperation> = {
  commands: {
    updateFireware: (device, { hardVersion }) => device.update((hardVersion / 100).toFixed(2)),
  },
  registrations: {
    registerOnlineStatusCallback: 'unregisterOnlineStatusCallback',
    registerUpdateCallback: 'unregisterUpdateCallback',
  },
}
