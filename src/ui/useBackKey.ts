import { phone } from '../platform/bridge/phone'
import { onLeave } from './lifetime'
import { useCoveredPhone } from './useCoveredPhone'

/** Takes over the phone's back key while the screen lives, and covers the phone's own controls meanwhile. */
export function useBackKey(goBack: () => void) {
  useCoveredPhone()
  onLeave(phone.on('other/returnKeyClicked', goBack))
}
