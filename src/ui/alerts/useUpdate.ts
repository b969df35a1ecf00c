import { interruptsNight } from '../../devices/firmware/interruptsNight'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useLoadingLayer } from '../components/loading'
import { go } from '../navigation'
import { ask } from './ask'

/**
 * Asks before an update would interrupt a recording. `byItself`: the user hasn't just asked for the update. Then it
 * must not begin either when the monitor doesn't tell whether it records.
 */
export function useSleepGuard() {
  const covered = useLoadingLayer()

  return async (device: BoundDevice, byItself = false): Promise<boolean> => {
    const interrupts = await covered(interruptsNight(device))
    if (interrupts === undefined) return !byItself
    return !interrupts || (await ask({ content: 'sleep_upgrade_firmware', cancel: 'give_up' })) === 'confirm'
  }
}

/** Opens the update screen of a device. */
export function useUpdate() {
  const mayBegin = useSleepGuard()

  return async (device: BoundDevice, screen: string) => {
    if (await mayBegin(device)) go(screen, { deviceType: device.deviceType })
  }
}
