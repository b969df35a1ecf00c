import { interruptsNight } from '../../devices/firmware/interruptsNight'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { beginMoment, LONG_WAY, type Moment } from '../../platform/time/moment'
import { useLoadingLayer } from '../components/loading'
import { go } from '../navigation'
import { ask } from './ask'

interface UpdateWish {
  /** The moment of the tap. */
  isInTime?: Moment
  /**
   * The user hasn't just asked for the update. So it doesn't begin when the monitor doesn't tell whether it records.
   */
  byItself?: boolean
}

/**
 * Asks before an update would interrupt a recording. Returns the moment in which the update may begin: that of the tap
 * or of the answer. Hours after the tap nothing is asked, and nothing begins.
 */
export function useSleepGuard() {
  const covered = useLoadingLayer()

  return async (
    device: BoundDevice,
    { isInTime = beginMoment(LONG_WAY), byItself }: UpdateWish = {},
  ): Promise<Moment | undefined> => {
    if (!isInTime()) return undefined
    const interrupts = await covered(interruptsNight(device))
    if (!interrupts) return interrupts === undefined && byItself ? undefined : isInTime
    const answer = await ask({ content: 'sleep_upgrade_firmware', cancel: 'give_up' })
    return answer === 'confirm' ? beginMoment(LONG_WAY) : undefined
  }
}

/** Opens the update screen of a device. */
export function useUpdate() {
  const mayBegin = useSleepGuard()

  return async (device: BoundDevice, screen: string) => {
    const isInTime = await mayBegin(device)
    if (isInTime) go(screen, { deviceType: device.deviceType, isInTime })
  }
}
