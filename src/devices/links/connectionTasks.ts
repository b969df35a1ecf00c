type Task<Api> = (api: Api) => () => void

/** Tasks that run while a device is connected, such as listening to its pushes. */
export class ConnectionTasks<Api> {
  private readonly tasks = new Set<{ start: Task<Api>; stop?: () => void }>()
  private api: Api | undefined

  begin(api: Api) {
    this.api = api
    for (const task of this.tasks) task.stop = task.start(api)
  }

  end() {
    this.api = undefined
    for (const task of this.tasks) {
      task.stop?.()
      task.stop = undefined
    }
  }

  /** Returns the undo. */
  add(start: Task<Api>): () => void {
    const task = { start, stop: this.api && start(this.api) }
    this.tasks.add(task)
    return () => {
      if (this.tasks.delete(task)) task.stop?.()
    }
  }
}
