import { ref } from 'vue'
import { loading } from '../components/loading'
import { toast } from '../components/toast'
import { wait } from '../lifetime'

/** The answer can be read before the page is free again. */
const OVERLAY_DELAY = 500

/** One attempt at a time, under the overlay. It answers what the user reads at its end, if there is anything to say. */
export function useAttempt() {
  const busy = ref(false)

  async function run(attempt: () => Promise<string | undefined>, delay = 0) {
    if (busy.value) return
    busy.value = true
    if (delay) await wait(delay)
    loading.open()
    const message = await attempt()
    if (message) toast(message)
    await wait(OVERLAY_DELAY)
    loading.close()
    busy.value = false
  }

  return { busy, run }
}
