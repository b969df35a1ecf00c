import { onScopeDispose } from 'vue'

/** Runs `undo` when the screen closes. */
export const onLeave = (undo: () => unknown) => onScopeDispose(() => void undo())

/**
 * Passes on only the answer to the latest request, and none after the screen has closed. So a late answer for another
 * side, date or person is dropped.
 */
export function useLatest() {
  let newest = 0
  onScopeDispose(() => {
    newest = Number.NaN
  })
  return async <T>(question: Promise<T>, use: (answer: T) => void) => {
    const own = ++newest
    const answer = await question
    if (own === newest) use(answer)
  }
}

/**
 * Passes on an answer while the screen is open. After it has closed the promise never settles, so the caller stops
 * there.
 */
export function useWhileOpen() {
  let here = true
  onLeave(() => {
    here = false
  })
  return async <T>(question: Promise<T>): Promise<T> => {
    const answer = await question
    return here ? answer : new Promise<never>(() => {})
  }
}

export const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** Runs something after the first rendering, so that it doesn't delay it. */
export const soon = (act: () => unknown) => setTimeout(act, 100)
