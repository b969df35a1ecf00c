import { ref } from 'vue'
import { loading } from '../components/loading'
import { clearToast, toast } from '../components/toast'
import { useWhileOpen, wait } from '../lifetime'

/** How long the loading layer stays after the message is shown, in milliseconds. */
const OVERLAY_DELAY = 500

/**
 * Runs one attempt at a time, with the loading layer above the page. `attempt` returns a message for the user, or
 * nothing. If the user has left the screen, it isn't shown.
 */
export function useAttempt() {
  const busy = ref(false)
  const whileOpen = useWhileOpen()

  async function run(attempt: () => Promise<string | undefined>, delay = 0) {
    if (busy.value) return
    busy.value = true
    clearToast()
    try {
      if (delay) await whileOpen(wait(delay))
      loading.open()
      const message = await whileOpen(attempt())
      if (message) toast(message)
      await whileOpen(wait(OVERLAY_DELAY))
    } finally {
      // Doesn't run after the user has left: then the layer may belong to the next screen.
      loading.close()
      busy.value = false
    }
  }

  return { busy, run }
}
