import { ref } from 'vue'
import { onForegroundChange } from '../platform/bridge/phone'
import { MS_PER_MINUTE } from '../platform/time/units'
import { onLeave } from './lifetime'

/** Until this hour it is still the night of the day before. */
const MORNING = 6

function read() {
  const now = new Date()
  return `${now.toDateString()}, ${now.getHours() < MORNING ? 'night' : 'day'}`
}

/** Changes when the texts "today" and "yesterday" have to be updated. */
export function useToday() {
  const today = ref(read())
  const look = () => {
    today.value = read()
  }
  const clock = setInterval(look, MS_PER_MINUTE)
  onLeave(() => clearInterval(clock))
  onLeave(onForegroundChange(look))
  return today
}
