import { watch } from 'vue'
import { tcp } from '../../platform/kit/tcpApi'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'
import { overDeviceServer } from '../links/overDeviceServer'

/** Waits until the device server reports that the device is online. */
export function untilOnline(attempt: Attempt, device: BoundDevice): Promise<void> {
  const link = overDeviceServer(device, tcp)
  attempt.onEnd(() => link.end())
  const online = new Promise<void>((resolve) => {
    const stop = watch(
      () => link.state === 'connected',
      (is) => is && resolve(),
      { immediate: true },
    )
    attempt.onEnd(stop)
  })
  link.connect()
  return attempt.until(online)
}

/** Whether the device is online within this time. */
export const isOnline = (attempt: Attempt, device: BoundDevice, milliseconds: number): Promise<boolean> =>
  Promise.race([untilOnline(attempt, device).then(() => true), attempt.timeout(milliseconds).then(() => false)])
