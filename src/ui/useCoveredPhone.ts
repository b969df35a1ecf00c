import { phone } from '../platform/bridge/phone'
import { onLeave } from './lifetime'

/** A page and a question over it may both want the controls dimmed. */
let covers = 0

/** Dims the phone app's own controls around the page. Returns the undo. */
export function coverPhone() {
  if (!covers++) phone.post('other/blockUI', { color: 0, alpha: 0.5, duration: 300 })
  return () => {
    if (!--covers) phone.post('other/unblockUI', { duration: 300 })
  }
}

/** Dims them as long as the component exists. */
export const useCoveredPhone = () => onLeave(coverPhone())
