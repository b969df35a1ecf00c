import { phone } from '../platform/bridge/phone'
import { onLeave } from './lifetime'

/** Takes over the phone's back key while the screen lives, and covers the phone's own controls meanwhile. */
export function useBackKey(goBack: () => void) {
  phone.post('other/blockUI', { color: 0, alpha: 0.5, duration: 300 })
  onLeave(phone.on('other/returnKeyClicked', goBack))
  onLeave(() => phone.post('other/unblockUI', { duration: 300 }))
}
