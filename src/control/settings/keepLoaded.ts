import { watch } from 'vue'
import type { Setting } from '../../devices/capabilities/setting'
import type { DeviceLink } from '../../devices/links/deviceLink'
import { keepTrying } from '../../platform/keepTrying'
import { onLeave } from '../../ui/lifetime'

/**
 * Loads a setting for a page that shows it. If that fails, it is loaded again as soon as the device is connected, or
 * later if only the answer was lost.
 */
export function keepLoaded(setting: Setting<unknown>, link: DeviceLink) {
  const isConnected = () => link.state === 'connected'
  let isLoaded = false
  const loading = keepTrying(
    async () => {
      isLoaded = (await setting.load()) !== undefined
      return isLoaded
    },
    { can: isConnected, renews: true },
  )
  loading.start()
  onLeave(loading.stop)
  watch(isConnected, (isThere) => isThere && !isLoaded && loading.start())
}
