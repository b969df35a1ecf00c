import { phone } from '../platform/bridge/phone'
import { onLeave } from './lifetime'

/** Dims the phone app's own controls around the page while the caller lives. */
export function useCoveredPhone() {
  phone.post('other/blockUI', { color: 0, alpha: 0.5, duration: 300 })
  onLeave(() => phone.post('other/unblockUI', { duration: 300 }))
}
