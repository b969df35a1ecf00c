import { ref } from 'vue'
import { onLeave } from '../lifetime'

/** Counts seconds down to 0 and then calls `over`, unless it is stopped. */
export function useCountdown(over: () => void) {
  const seconds = ref(0)
  let ticks: ReturnType<typeof setInterval> | undefined
  let left = false

  function stop() {
    clearInterval(ticks)
    seconds.value = 0
  }

  function start(from: number) {
    if (left) return
    const end = Date.now() + from * 1000
    seconds.value = from
    // Timers stop while the user is in another app, so the remaining time is read from the clock.
    ticks = setInterval(() => {
      seconds.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (seconds.value) return
      stop()
      over()
    }, 1000)
  }

  onLeave(() => {
    left = true
    stop()
  })
  return { seconds, start, stop }
}
