import type { TcpApi } from '../../src/platform/kit/tcpApi'
import type { Family, ServerOperation } from './commands'
import type { Device } from './device'

/** The operations and push messages of every device on the device server. */
export const onServer: Family<Device, TcpApi, ServerOperation> = {
  commands: {
    updateFireware: (device, { hardVersion }) => device.update((hardVersion / 100).toFixed(2)),
  },
  registrations: {
    registerOnlineStatusCallback: 'unregisterOnlineStatusCallback',
    registerUpdateCallback: 'unregisterUpdateCallback',
  },
}
