/** The events inside the app, with their arguments. */
interface Events {
  /** The page has a new size, and the size of a rem has been adapted to it. */
  resize: []
  /** The phone has lost its network, or has one again. */
  network: [isThere: boolean]
}

type Hear<Name extends keyof Events> = (...told: Events[Name]) => void

const listeners: { [Name in keyof Events]: Set<{ hear: Hear<Name> }> } = { resize: new Set(), network: new Set() }

export const bus = {
  emit<Name extends keyof Events>(name: Name, ...told: Events[Name]) {
    for (const { hear } of [...listeners[name]]) hear(...told)
  },

  /** Returns the function that unsubscribes. */
  on<Name extends keyof Events>(name: Name, hear: Hear<Name>): () => void {
    const listener = { hear }
    listeners[name].add(listener)
    return () => listeners[name].delete(listener)
  },
}
