import { ref } from 'vue'
import { onForegroundChange } from '../platform/bridge/phone'
import { MS_PER_MINUTE } from '../platform/time/units'
import { onLeave } from './lifetime'

/**
 * What `read` makes of the current time. It is read again after each pause, and when the user comes back, since the
 * timers of a locked phone stand still.
 */
export function useNow<T extends string | number>(read: () => T, pause = MS_PER_MINUTE) {
  const now = ref(read())
  const look = () => {
    now.value = read()
  }
  const clock = setInterval(look, pause)
  onLeave(() => clearInterval(clock))
  onLeave(onForegroundChange(look))
  return now
}
