import { computed, ref } from 'vue'
import { MS_PER_SECOND } from '../../platform/time/units'
import { onLeave } from '../../ui/lifetime'
import type { BreathPart } from './courses'

const LEAD_IN = 3

/** Counts down to the first breath, and then repeats its parts while the guide is open. */
export function useGuide(parts: BreathPart[]) {
  const seconds = ref(0)
  const timer = setInterval(() => seconds.value++, MS_PER_SECOND)
  onLeave(() => clearInterval(timer))

  const whole = parts.reduce((sum, part) => sum + part.seconds, 0)

  return computed(() => {
    // 3, 2, 1, and for 0 a word.
    if (seconds.value <= LEAD_IN) return { count: LEAD_IN - seconds.value, part: undefined }
    let left = (seconds.value - LEAD_IN - 1) % whole
    const part = parts.find((part) => {
      if (left < part.seconds) return true
      left -= part.seconds
      return false
    }) as BreathPart
    return { count: part.seconds - left, part }
  })
}
