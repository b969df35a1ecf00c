import { h, ref, Transition } from 'vue'
import type { Failure, Result } from '../../platform/result'
import { onLeave } from '../lifetime'
import { onScreenChange } from '../navigation'
import { overlay } from './overlay'

const message = ref('')
const language = ref<string>()
const isHigh = ref(false)
let shownAt = 0
let timer: ReturnType<typeof setTimeout> | undefined

/** Screen readers only read changes in elements that exist already. So this one is mounted at the start. */
export const attachToasts = overlay(() =>
  h('div', { class: ['qv-toast', isHigh.value && 'high'], role: 'status' }, [
    h(Transition, { name: 'fade' }, () =>
      message.value ? h('p', { lang: language.value }, message.value) : undefined,
    ),
  ]),
)

/** How long a message is shown, in milliseconds. */
const readingTime = (text: string) => 2000 + 50 * text.length

/** For screens whose bottom must never be covered: messages are shown in the middle. */
export function keepBottomFree() {
  isHigh.value = true
  onLeave(() => {
    isHigh.value = false
  })
}

/**
 * Shows a short message at the bottom of the screen. It replaces an earlier one. `lang`: the text's language, if it
 * isn't the user's.
 */
export function toast(text: string, lang?: string) {
  attachToasts()
  language.value = lang
  message.value = text
  shownAt = Date.now()
  clearTimeout(timer)
  timer = setTimeout(clearToast, readingTime(text))
}

/** Removes the message, because something new begins. */
export function clearToast() {
  message.value = ''
}

/** A screen often closes with a message: "Successful!" One that is newer than this stays, in milliseconds. */
const NEW = 1500

onScreenChange(() => Date.now() - shownAt > NEW && clearToast())

/** Returns whether the answer is a success. After a failure it shows the message. */
export function okOrToast(answer: Result<unknown, Failure>): boolean {
  if (!answer.ok) toast(answer.message)
  return answer.ok
}
