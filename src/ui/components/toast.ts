import { h, ref, Transition } from 'vue'
import type { Failure, Result } from '../../platform/result'
import { onLeave } from '../lifetime'
import { overlay } from './overlay'

const message = ref('')
const language = ref<string>()
const isHigh = ref(false)
let timer: ReturnType<typeof setTimeout> | undefined

/** A screen reader reads what changes in an area that it knows: this one stands from the start. */
export const attachToasts = overlay(() =>
  h('div', { class: ['qv-toast', isHigh.value && 'high'], role: 'status' }, [
    h(Transition, { name: 'fade' }, () =>
      message.value ? h('p', { lang: language.value }, message.value) : undefined,
    ),
  ]),
)

/** Long enough to read it half asleep. */
const readingTime = (text: string) => 2000 + 50 * text.length

/** What stands at the bottom of this screen must be seen at any time: it is told in the middle. */
export function keepBottomFree() {
  isHigh.value = true
  onLeave(() => {
    isHigh.value = false
  })
}

/**
 * Says something at the bottom of the screen for a moment. A newer message takes the place of an older one. `lang`: where it
 * isn't the user's language.
 */
export function toast(text: string, lang?: string) {
  attachToasts()
  language.value = lang
  message.value = text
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
