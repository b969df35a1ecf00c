import { session } from './storage/local'

/** Milliseconds. */
const FIRST_PAUSE = 500
const LONGEST_PAUSE = 60_000
const KEY = 'startPause'

/**
 * Repeats a step of the start until it succeeds, with growing pauses. Without it the phone would hide the page for ever,
 * only because a file of the app couldn't be read once.
 */
export async function untilDone<T>(step: () => Promise<T>): Promise<T> {
  const { LEGACY } = import.meta.env
  const first = (LEGACY && Number(session.get(KEY))) || FIRST_PAUSE
  for (let pause = first; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    try {
      return await step()
    } catch (error) {
      console.error('start', error)
      await new Promise((resolve) => setTimeout(resolve, pause))
      // In old web views the loader never reads such a file again, so the whole page has to.
      if (LEGACY) {
        session.set(KEY, Math.min(2 * pause, LONGEST_PAUSE))
        location.reload()
      }
    }
  }
}
