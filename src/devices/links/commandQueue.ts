import { beginMoment } from '../../platform/time/moment'

/** A command for a device. */
export interface Command<Change extends object, Answer> {
  /** What the command is about, such as "light". Waiting commands about the same subject are merged into one. */
  subject: string
  change: Change
  /**
   * Other subjects that it replaces. Waiting commands about them are dropped, a running one stops after its current
   * step.
   */
  ends?: readonly string[]
  /** For commands that stop or switch off something. They are sent at once, even while another command is running. */
  isUrgent?: boolean
  /** For settings, which are wanted also later. All other commands are dropped if they can't be sent soon. */
  isSetting?: boolean
  /**
   * Called when its turn has come. It must not load anything first, since other commands wait. After each wait
   * `isWanted` says whether to go on.
   */
  send(change: Change, isWanted: () => boolean): Promise<Answer>
}

interface Entry {
  /** Missing for a request. */
  subject?: string
  change: object
  isWanted: boolean
  run(): Promise<unknown>
  /** They get its answer. */
  listeners: ((answer: unknown) => void)[]
}

/**
 * Sends commands and requests to one device, one after the other, except for urgent ones. Commands go first, and a new
 * command is merged with a waiting one about the same subject. No command waits for the answer to a request, which may
 * be lost.
 */
export class CommandQueue {
  private commands: Entry[] = []
  private requests: Entry[] = []
  private readonly running = new Set<Entry>()

  get isBusy() {
    return this.running.size > 0
  }

  /** Returns 'dropped' if another command has replaced this one, or if it couldn't be sent in time. */
  tell<Change extends object, Answer>(command: Command<Change, Answer>): Promise<Answer | 'dropped'> {
    const { subject, ends = [], isUrgent, isSetting } = command
    const isInTime = isSetting ? () => true : beginMoment()
    const entry: Entry = {
      subject,
      change: command.change,
      isWanted: true,
      listeners: [],
      run: async () => {
        if (!isInTime()) return 'dropped'
        return command.send(entry.change as Change, () => entry.isWanted && isInTime())
      },
    }
    this.drop(ends)
    if (isUrgent) this.interrupt([subject])
    const place = this.commands.findIndex((one) => one.subject === subject)
    const [older] = place < 0 ? [] : this.commands.splice(place, 1)
    if (older) {
      entry.change = { ...older.change, ...entry.change }
      entry.listeners = older.listeners
    }
    const answer = new Promise<Answer | 'dropped'>((resolve) => entry.listeners.push(resolve as () => void))
    if (isUrgent) this.run(entry)
    else this.commands.splice(older ? place : this.commands.length, 0, entry)
    this.next()
    return answer
  }

  /** Runs a request once no command is left. It may read or write something. No later request replaces it. */
  afterCommands<Answer>(request: () => Promise<Answer>): Promise<Answer> {
    return new Promise((resolve) => {
      this.requests.push({ change: {}, isWanted: true, run: request, listeners: [resolve as () => void] })
      this.next()
    })
  }

  /** Drops the commands about these subjects. */
  drop(subjects: readonly string[]) {
    this.interrupt(subjects)
    const isOver = ({ subject }: Entry) => subjects.includes(subject ?? '')
    for (const one of this.commands.filter(isOver)) for (const listener of one.listeners) listener('dropped')
    this.commands = this.commands.filter((one) => !isOver(one))
  }

  /** Lets running commands about these subjects stop after their current step. */
  private interrupt(subjects: readonly string[]) {
    for (const one of this.running) if (subjects.includes(one.subject ?? '')) one.isWanted = false
  }

  private next() {
    const isCommandRunning = [...this.running].some(({ subject }) => subject !== undefined)
    const command = isCommandRunning ? undefined : this.commands.shift()
    const entry = command ?? (this.isBusy ? undefined : this.requests.shift())
    if (entry) this.run(entry)
  }

  private async run(entry: Entry) {
    this.running.add(entry)
    try {
      const answer = await entry.run()
      for (const listener of entry.listeners) listener(entry.isWanted ? answer : 'dropped')
    } finally {
      this.running.delete(entry)
      this.next()
    }
  }
}
