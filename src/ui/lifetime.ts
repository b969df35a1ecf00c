import { onScopeDispose } from 'vue'

/** Ties a subscription to the screen that made it: its undo runs when the screen goes. */
export const onLeave = (undo: () => unknown) => onScopeDispose(() => void undo())

/**
 * Hands on only the answer to the newest question, and none once the screen is gone.
 * A late answer for a side, a date or a person that is no longer shown ends here.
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

/** Lets an answer through while the screen is there. For who has left it never arrives, and what waits for it ends. */
export function useHere() {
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

/** For what a screen needs a little later: it would hold up the first picture. */
export const soon = (act: () => unknown) => setTimeout(act, 100)
