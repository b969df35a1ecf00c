import { phone } from '../platform/bridge/phone'
import { onLeave } from './lifetime'

/** Counts the callers: a dialog may be above a page that dims the controls, too. */
let covers = 0

/** Dims the phone app's own controls around the page. Returns a function that ends that. */
export function coverPhone() {
  if (!covers++) phone.post('other/blockUI', { color: 0, alpha: 0.5, duration: 300 })
  return () => {
    if (!--covers) phone.post('other/unblockUI', { duration: 300 })
  }
}

/** Dims them while the screen is open. */
export const useCoveredPhone = () => onLeave(coverPhone())
