const listeners = new Set<() => void>()

/** Hears when a monitor finds its user asleep: what only helped to get there may end. Answers the undo. */
export function onAsleep(hear: () => void): () => void {
  listeners.add(hear)
  return () => listeners.delete(hear)
}

export function tellAsleep() {
  for (const hear of listeners) hear()
}
