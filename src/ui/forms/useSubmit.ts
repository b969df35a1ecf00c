import { computed } from 'vue'
import { type TextKey, t } from '../../i18n'
import { beginMoment, LONG_WAY, type Moment } from '../../platform/time/moment'
import { toast } from '../components/toast'
import { useAttempt } from './useAttempt'

/** Time for the keyboard to close before the loading layer opens, in milliseconds. */
const SUBMIT_DELAY = 1000

interface Form {
  /** The key of the message for the first missing input. */
  lacks: () => TextKey | undefined
  /** Sends the form. Returns a message for the user if it has failed. */
  attempt: (isInTime: Moment) => Promise<string | undefined>
  /** Sends it at the tap, while the keyboard may still be closing. */
  atOnce?: true
}

/** Submits a form when it is complete. If the user presses Enter before, a message names the missing input. */
export function useSubmit({ lacks, attempt, atOnce }: Form) {
  const { run } = useAttempt()

  function submit() {
    const missing = lacks()
    if (missing) return toast(t(missing))
    const isInTime = beginMoment(LONG_WAY)
    return run(() => attempt(isInTime), atOnce ? 0 : SUBMIT_DELAY)
  }

  return { canSubmit: computed(() => !lacks()), submit }
}
