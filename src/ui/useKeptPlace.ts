import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { cameBack } from './navigation'

/** How far each screen was scrolled when the user opened another one on top of it, by its position in the history. */
const places = new Map<number, number>()

const position = (): number => history.state?.position ?? 0

/** After a return from a later screen the user sees the same part of this one as before. */
export function useKeptPlace(scroller: Readonly<Ref<HTMLElement | null>>) {
  const own = position()
  onMounted(() => {
    const place = places.get(own)
    places.delete(own)
    if (place && cameBack() && scroller.value) scroller.value.scrollTop = place
  })
  onBeforeUnmount(() => {
    if (scroller.value && position() > own) places.set(own, scroller.value.scrollTop)
  })
}
