/** Who listens, by the number that was given for it. */
export class Listeners<Given extends unknown[]> {
  private readonly hears = new Map<number, (...given: Given) => unknown>()
  private static ids = 0

  /** Answers the number for the removal. */
  add = (hear: (...given: Given) => unknown): number => {
    this.hears.set(++Listeners.ids, hear)
    return Listeners.ids
  }

  /** By number, or by the function that was given. */
  remove = (which: unknown): void => {
    for (const [id, hear] of this.hears) if (id === which || hear === which) this.hears.delete(id)
  }

  clear = () => this.hears.clear()

  tell = (...given: Given) => {
    for (const hear of [...this.hears.values()]) hear(...given)
  }

  get count() {
    return this.hears.size
  }
}
