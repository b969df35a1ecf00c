type Visit<Host> = (host: Host) => () => void

/** What goes on between the page and a device for as long as the device is within reach. */
export class Visits<Host> {
  private readonly planned = new Set<{ visit: Visit<Host>; leave?: () => void }>()
  private host: Host | undefined

  begin(host: Host) {
    this.host = host
    for (const entry of this.planned) entry.leave = entry.visit(host)
  }

  end() {
    this.host = undefined
    for (const entry of this.planned) {
      entry.leave?.()
      entry.leave = undefined
    }
  }

  /** Answers the undo. */
  plan(visit: Visit<Host>): () => void {
    const entry = { visit, leave: this.host && visit(this.host) }
    this.planned.add(entry)
    return () => {
      if (this.planned.delete(entry)) entry.leave?.()
    }
  }
}
