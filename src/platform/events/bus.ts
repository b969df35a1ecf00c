/** The events inside the app, with their arguments. */
interface Events {
  /** The page has a new size, and the size of a rem has been adapted to it. */
  resize: []
  /** The phone has lost its network, or has one again. */
  network: [isThere: boolean]
}

type Listener<Name extends keyof Events> = (...reported: Events[Name]) => void

const listeners: { [Name in keyof Events]: Set<{ listener: Listener<Name> }> } = {
  resize: new Set(),
  network: new Set(),
}

export const bus = {
  emit<Name extends keyof Events>(name: Name, ...reported: Events[Name]) {
    for (const { listener } of [...listeners[name]]) listener(...reported)
  },

  /** Returns the function that unsubscribes. */
  on<Name extends keyof Events>(name: Name, listener: Listener<Name>): () => void {
    const entry = { listener }
    listeners[name].add(entry)
    return () => listeners[name].delete(entry)
  },
}
