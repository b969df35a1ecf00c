import { ref } from 'vue'
import { local } from '../../platform/storage/local'
import { onLeave } from '../../ui/lifetime'

const SEEN = 'firstCome'

/**
 * Whether the charts explain what a tap on them shows: only when the very first apnea chart is opened, until the next
 * tap.
 */
export function useTapHint() {
  const isHinted = ref(false)
  const hide = () => {
    isHinted.value = false
  }
  function hint() {
    if (local.get(SEEN)) return
    local.set(SEEN, true)
    isHinted.value = true
    addEventListener('click', hide, { capture: true, once: true })
  }
  onLeave(() => removeEventListener('click', hide, { capture: true }))
  return { isHinted, hint }
}
