import { type Ref, ref, shallowRef, watch } from 'vue'
import { onLeave, useLatest } from '../../ui/lifetime'
import { PATIENCE } from '../useReport'

/** What the server knows of the open page of a calendar: nothing before its answer, and nothing when it can't tell. */
export function usePages<Page, Found>(page: Ref<Page>, find: (page: Page) => Promise<Found | undefined>) {
  const latest = useLatest()
  const found = shallowRef<Found>()
  const isLost = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  function load() {
    isLost.value = false
    clearTimeout(timer)
    timer = setTimeout(() => {
      isLost.value = true
    }, PATIENCE)
    latest(find(page.value), (answer) => {
      clearTimeout(timer)
      found.value = answer
      isLost.value = !answer
    })
  }
  watch(page, load, { immediate: true })
  onLeave(() => clearTimeout(timer))
  return { found, isLost, load }
}
