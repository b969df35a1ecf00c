import { addLayer } from './layers'
import { onLeave } from './lifetime'
import { useCoveredPhone } from './useCoveredPhone'

/** Handles the phone's back key while the page is open, and dims the phone app's own controls. */
export function useBackKey(goBack: () => unknown) {
  useCoveredPhone()
  onLeave(addLayer({ height: 'page', goBack }))
}
