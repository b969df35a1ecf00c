import { computed } from 'vue'
import { t } from '../../i18n'
import { toast } from '../components/toast'
import { useAttempt } from './useAttempt'

/** The keyboard needs a moment to close before anything covers the page. */
const SUBMIT_DELAY = 1000

interface Form {
  /** The text that asks for the first thing that the form still needs. */
  lacks: () => string | undefined
  /** Sends the form, and answers what went wrong in the words for the user. */
  attempt: () => Promise<string | undefined>
}

/** Sends a complete form. The button waits for it; whoever presses Enter before reads what is missing. */
export function useSubmit({ lacks, attempt }: Form) {
  const { run } = useAttempt()

  function submit() {
    const missing = lacks()
    if (missing) toast(t(missing))
    else return run(attempt, SUBMIT_DELAY)
  }

  return { canSubmit: computed(() => !lacks()), submit }
}
