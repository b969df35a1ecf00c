import { ref } from 'vue'
import { onLeave } from './lifetime'

/** Screen readers ignore a status that appears together with its text. So the text comes later, in milliseconds. */
const HEARD = 100

/** Whether a status that appears now can get its text. */
export function useStatusReady(after = HEARD) {
  const isReady = ref(false)
  const timer = setTimeout(() => {
    isReady.value = true
  }, after)
  onLeave(() => clearTimeout(timer))
  return isReady
}
