import { ref } from 'vue'
import { onLeave } from '../lifetime'

/** Counts whole seconds down to 0, where `over` is called, unless it was stopped before. */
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
    // The page sleeps while the user is in another app: the clock counts, not the ticks.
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
