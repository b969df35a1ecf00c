import { controlsOf } from '../../devices/capabilities/controlsOf'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { toast } from '../../ui/components/toast'
import { useWhileOpen } from '../../ui/lifetime'

const TAPS = 6
/** After this pause the taps are counted from the start, in milliseconds. */
const PAUSE = 2000

/** For the maker's support: six quick taps also show the version of the device's sounds. */
export function useSoundsVersion(device: BoundDevice | undefined) {
  const whileOpen = useWhileOpen()
  const soundsVersion = device && controlsOf(device)?.soundsVersion
  let taps = 0
  let last = 0

  return async () => {
    if (!soundsVersion) return
    const now = Date.now()
    taps = now - last < PAUSE ? taps + 1 : 1
    last = now
    if (taps < TAPS) return
    taps = 0
    const version = await whileOpen(soundsVersion())
    if (version !== undefined) toast(`${device.deviceVersion}.${version}`)
  }
}
