/** Milliseconds. */
const FIRST_PAUSE = 500
const LONGEST_PAUSE = 60_000

/**
 * Repeats a step that reads a file of the app until it succeeds, with growing pauses. Without it a part of the app
 * would be missing until the next start, or the phone would hide the whole page, only because a file couldn't be read
 * once.
 */
export async function untilDone<T>(step: () => Promise<T>): Promise<T> {
  for (let pause = FIRST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    try {
      return await step()
    } catch (error) {
      console.error('start', error)
      await new Promise((resolve) => setTimeout(resolve, pause))
    }
  }
}
