/** A list of callbacks. Each gets a number, with which it can be removed. */
export class Listeners<Given extends unknown[]> {
  private readonly hears = new Map<number, (...given: Given) => unknown>()
  private static ids = 0

  /** Returns the number for `remove`. */
  add = (hear: (...given: Given) => unknown): number => {
    this.hears.set(++Listeners.ids, hear)
    return Listeners.ids
  }

  /** Takes the number or the function itself. */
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
