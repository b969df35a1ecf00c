import { onScopeDispose } from 'vue'
import { passOn } from '../platform/passOn'

/** Runs `undo` when the screen closes. */
export const onLeave = (undo: () => unknown) => onScopeDispose(() => void undo())

/**
 * Each call begins a new turn, which ends the one before. The returned function says whether its turn goes on. With the
 * screen the last one ends, too.
 */
export function useTurns() {
  let newest = 0
  onLeave(() => {
    newest = Number.NaN
  })
  return () => {
    const own = ++newest
    return () => own === newest
  }
}

/** Passes on only the answer to the latest request: not a late one for another side, date or person. */
export function useLatest() {
  const begin = useTurns()
  return <T>(question: Promise<T>) => passOn(question, begin())
}

/** Passes on an answer while the screen is open. */
export function useWhileOpen() {
  let isOpen = true
  onLeave(() => {
    isOpen = false
  })
  return <T>(question: Promise<T>) => passOn(question, () => isOpen)
}

export const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** Runs something after the first rendering, so that it doesn't delay it. */
export const soon = (act: () => unknown) => setTimeout(act, 100)
