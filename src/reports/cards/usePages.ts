import { type Ref, ref, shallowRef, watch } from 'vue'
import { useLatest } from '../../ui/lifetime'

/** What the server knows of the open page of a calendar: nothing before its answer, and nothing when it can't tell. */
export function usePages<Page, Found>(page: Ref<Page>, find: (page: Page) => Promise<Found | undefined>) {
  const latest = useLatest()
  const found = shallowRef<Found>()
  const isLost = ref(false)
  function load() {
    isLost.value = false
    latest(find(page.value), (answer) => {
      found.value = answer
      isLost.value = !answer
    })
  }
  watch(page, load, { immediate: true })
  return { found, isLost, load }
}
