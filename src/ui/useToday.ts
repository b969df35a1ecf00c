import { ref } from 'vue'
import { onForegroundChange } from '../platform/bridge/phone'
import { onLeave } from './lifetime'

const MINUTE = 60_000
/** A night belongs to the evening before until this hour. */
const MORNING = 6

function read() {
  const now = new Date()
  return `${now.toDateString()}, ${now.getHours() < MORNING ? 'night' : 'day'}`
}

/** Changes when "today" and "yesterday" get another meaning, also while the app stays open. */
export function useToday() {
  const today = ref(read())
  const look = () => {
    today.value = read()
  }
  const clock = setInterval(look, MINUTE)
  onLeave(() => clearInterval(clock))
  onLeave(onForegroundChange(look))
  return today
}
