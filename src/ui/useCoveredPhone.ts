import { phone } from '../platform/bridge/phone'
import { onLeave } from './lifetime'

/** A question may lie over a page that covers them itself. */
let covers = 0

/** Dims the phone app's own controls around the page. Answers the undo. */
export function coverPhone() {
  if (!covers++) phone.post('other/blockUI', { color: 0, alpha: 0.5, duration: 300 })
  return () => {
    if (!--covers) phone.post('other/unblockUI', { duration: 300 })
  }
}

/** Dims them while the caller lives. */
export const useCoveredPhone = () => onLeave(coverPhone())
