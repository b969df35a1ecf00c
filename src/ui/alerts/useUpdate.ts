import { endsNight } from '../../devices/firmware/endsNight'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { loading } from '../components/loading'
import { useHere } from '../lifetime'
import { go } from '../navigation'
import { ask } from './ask'

/** Opens the screen that brings a device its new firmware. Nobody's sleep is interrupted without a question. */
export function useUpdate() {
  const here = useHere()

  return async (device: BoundDevice, screen: string) => {
    loading.open()
    const interrupts = await here(endsNight(device))
    loading.close()
    if (interrupts && (await ask({ content: 'sleep_upgrade_firmware', cancel: 'give_up' })) !== 'confirm') return
    go(screen, { deviceType: device.deviceType })
  }
}
