import { h, ref, Transition } from 'vue'
import { onLeave, useWhileOpen } from '../lifetime'
import { onScreenChange } from '../navigation'
import Loading from './Loading.vue'
import { overlay } from './overlay'
import { clearToast } from './toast'

const visible = ref(false)
const attach = overlay(() => h(Transition, { name: 'fade' }, () => (visible.value ? h(Loading) : undefined)))

/**
 * A layer that covers the screen while something is loading. Calls don't nest: one `close` ends any number of `open`.
 */
export const loading = {
  open() {
    attach()
    clearToast()
    visible.value = true
  },
  close() {
    visible.value = false
  },
}

/**
 * Covers the screen until the answer, and passes it on only while the screen is open. The layer also goes with a tab
 * that starts again, which isn't a change of the screen.
 */
export function useLoadingLayer() {
  const whileOpen = useWhileOpen()
  let isWaiting = false
  onLeave(() => isWaiting && loading.close())

  return async <T>(question: Promise<T>): Promise<T> => {
    isWaiting = true
    loading.open()
    const answer = await whileOpen(question)
    isWaiting = false
    loading.close()
    return answer
  }
}

onScreenChange(loading.close)
