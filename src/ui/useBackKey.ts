import { lay } from './layers'
import { onLeave } from './lifetime'
import { useCoveredPhone } from './useCoveredPhone'

/** Takes over the phone's back key while the page lives, and covers the phone's own controls meanwhile. */
export function useBackKey(goBack: () => unknown) {
  useCoveredPhone()
  onLeave(lay({ height: 'page', goBack }))
}
