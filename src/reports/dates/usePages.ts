/*
 * Loads a page at once and again whenever it changes, and callers can repeat the last request with
 * `load`. A timer runs beside each request and sets `isLost` if the answer takes too long.
 */
import { type Ref, ref, shallowRef, watch } from 'vue'
import { onLeave, useLatest } from '../../ui/lifetime'
import { LOADING_TIME } from '../useReport'

/** Loads the data of a calendar's page. `found` is `undefined` until then, and after a failure. */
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
    }, LOADING_TIME)
    latest(find(page.value)).then((answer) => {
      clearTimeout(timer)
      found.value = answer
      // An answer after the time limit still counts and takes back `isLost`.
      isLost.value = !answer
    })
  }
  watch(page, load, { immediate: true })
  onLeave(() => clearTimeout(timer))
  return { found, isLost, load }
}
