import { h, ref, Transition } from 'vue'
import type { Failure, Result } from '../../platform/result'
import { attachOverlay } from './overlay'

const message = ref('')
const isHigh = ref(false)
let timer: ReturnType<typeof setTimeout> | undefined

const Toast = () =>
  h('div', { class: ['qv-toast', isHigh.value && 'high'], role: 'status' }, [
    h(Transition, { name: 'fade' }, () => (message.value ? h('p', message.value) : undefined)),
  ])
let attached = false

/** Long enough to read it half asleep. */
const readingTime = (text: string) => 2000 + 50 * text.length

/**
 * Says something at the bottom of the screen for a moment, or in its middle, where the bottom must be seen. A newer message
 * takes the place of an older one.
 */
export function toast(text: string, place: 'bottom' | 'middle' = 'bottom') {
  if (!attached) attachOverlay(Toast)
  attached = true
  message.value = text
  isHigh.value = place === 'middle'
  clearTimeout(timer)
  timer = setTimeout(() => {
    message.value = ''
  }, readingTime(text))
}

/** Tells whether it worked, and the user why not. */
export function succeeded(answer: Result<unknown, Failure>): boolean {
  if (!answer.ok) toast(answer.message)
  return answer.ok
}
