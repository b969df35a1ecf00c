import { h, ref, Transition } from 'vue'
import { onScreenChange } from '../navigation'
import Loading from './Loading.vue'
import { overlay } from './overlay'

const visible = ref(false)
const attach = overlay(() => h(Transition, { name: 'fade' }, () => (visible.value ? h(Loading) : undefined)))

/**
 * A layer that covers the screen while something is loading. Calls don't nest: one `close` ends any number of `open`.
 */
export const loading = {
  open() {
    attach()
    visible.value = true
  },
  close() {
    visible.value = false
  },
  /** Covers the screen until the answer. */
  async during<T>(question: Promise<T>): Promise<T> {
    loading.open()
    const answer = await question
    loading.close()
    return answer
  },
}

onScreenChange(loading.close)
