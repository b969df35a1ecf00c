import { h, ref, Transition } from 'vue'
import { onScreenChange } from '../navigation'
import Loading from './Loading.vue'
import { attachOverlay } from './overlay'

const visible = ref(false)
const Overlay = () => h(Transition, { name: 'fade' }, () => (visible.value ? h(Loading) : undefined))
let attached = false

/** Covers the screen while something runs, and goes with it. Calls don't nest: one `close` ends any number of `open`. */
export const loading = {
  open() {
    if (!attached) attachOverlay(Overlay)
    attached = true
    visible.value = true
  },
  close() {
    visible.value = false
  },
}

onScreenChange(loading.close)
