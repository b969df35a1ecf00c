type Task<Host> = (host: Host) => () => void

/** Tasks that run while a device is connected, such as listening to its pushes. */
export class ConnectionTasks<Host> {
  private readonly tasks = new Set<{ start: Task<Host>; stop?: () => void }>()
  private host: Host | undefined

  begin(host: Host) {
    this.host = host
    for (const task of this.tasks) task.stop = task.start(host)
  }

  end() {
    this.host = undefined
    for (const task of this.tasks) {
      task.stop?.()
      task.stop = undefined
    }
  }

  /** Returns the undo. */
  add(start: Task<Host>): () => void {
    const task = { start, stop: this.host && start(this.host) }
    this.tasks.add(task)
    return () => {
      if (this.tasks.delete(task)) task.stop?.()
    }
  }
}
