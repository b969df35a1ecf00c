/** What one service tells all others, and what it hands over. */
interface Events {
  /** The page has another size, and its lengths have followed. */
  resize: []
}

type Hear<Name extends keyof Events> = (...told: Events[Name]) => void

const listeners: { [Name in keyof Events]: Set<{ hear: Hear<Name> }> } = { resize: new Set() }

export const bus = {
  emit<Name extends keyof Events>(name: Name, ...told: Events[Name]) {
    for (const { hear } of [...listeners[name]]) hear(...told)
  },

  /** Answers the undo. */
  on<Name extends keyof Events>(name: Name, hear: Hear<Name>): () => void {
    const listener = { hear }
    listeners[name].add(listener)
    return () => listeners[name].delete(listener)
  },
}
