import { ref } from 'vue'
import { loading } from '../components/loading'
import { toast } from '../components/toast'
import { useHere, wait } from '../lifetime'

/** The answer can be read before the page is free again. */
const OVERLAY_DELAY = 500

/**
 * One attempt at a time, under the overlay. It answers what the user reads at its end, if there is anything to say. Who
 * has left the screen meanwhile hears and sees nothing of it.
 */
export function useAttempt() {
  const busy = ref(false)
  const here = useHere()

  async function run(attempt: () => Promise<string | undefined>, delay = 0) {
    if (busy.value) return
    busy.value = true
    try {
      if (delay) await here(wait(delay))
      loading.open()
      const message = await here(attempt())
      if (message) toast(message)
      await here(wait(OVERLAY_DELAY))
    } finally {
      loading.close()
      busy.value = false
    }
  }

  return { busy, run }
}
