/** Something that a device is told to do. */
export interface Command<Change extends object, Answer> {
  /** What it is about, such as the light. Of two that wait for the same matter only one goes out, with both changes. */
  matter: string
  change: Change
  /** Matters that it takes the place of: what waits there is dropped, and what is under way takes no further step. */
  ends?: readonly string[]
  /** It stops or switches off: it overtakes all others. */
  isUrgent?: boolean
  /** Its turn has come. It gets all that it needs from memory: nothing may be fetched while others wait. */
  send(change: Change, isWanted: () => boolean): Promise<Answer>
}

interface Entry {
  matter?: string
  ends?: readonly string[]
  change: object
  isWanted: boolean
  run(): Promise<unknown>
  /** Those who wait for its answer. */
  answer: ((answer: unknown) => void)[]
}

/**
 * What one device is told and asked, one after the other. Commands come before questions, and a newer command replaces an
 * older one of the same matter that hasn't gone out yet. None waits for the answer to a question, which may be lost.
 */
export class CommandQueue {
  private commands: Entry[] = []
  private questions: Entry[] = []
  private readonly running = new Set<Entry>()

  /** How many commands have gone out. A question that was overtaken by one has an old answer. */
  sent = 0

  get isBusy() {
    return this.running.size > 0
  }

  /** Answers 'dropped' when something else has taken its place. */
  tell<Change extends object, Answer>(command: Command<Change, Answer>): Promise<Answer | 'dropped'> {
    const { matter, ends = [], isUrgent } = command
    const entry: Entry = {
      matter,
      change: command.change,
      isWanted: true,
      answer: [],
      run: () => {
        this.sent++
        return command.send(entry.change as Change, () => entry.isWanted)
      },
    }
    this.drop(isUrgent ? [matter, ...ends] : ends, matter)
    const place = this.commands.findIndex((one) => one.matter === matter)
    const [older] = place < 0 ? [] : this.commands.splice(place, 1)
    if (older) {
      entry.change = { ...older.change, ...entry.change }
      entry.answer = older.answer
    }
    const answer = new Promise<Answer | 'dropped'>((resolve) => entry.answer.push(resolve as () => void))
    if (isUrgent) this.run(entry)
    else this.commands.splice(older ? place : this.commands.length, 0, entry)
    this.next()
    return answer
  }

  /** For what is only read. It waits until no command is left. */
  ask<Answer>(question: () => Promise<Answer>): Promise<Answer> {
    return new Promise((resolve) => {
      this.questions.push({ change: {}, isWanted: true, run: question, answer: [resolve as () => void] })
      this.next()
    })
  }

  /** Nobody wants these any more. What waits for the matter `except` goes on. */
  drop(matters: readonly string[], except?: string) {
    for (const one of this.running) if (matters.includes(one.matter ?? '')) one.isWanted = false
    const isOver = ({ matter }: Entry) => matter !== except && matters.includes(matter ?? '')
    for (const one of this.commands.filter(isOver)) for (const answer of one.answer) answer('dropped')
    this.commands = this.commands.filter((one) => !isOver(one))
  }

  private next() {
    const isTold = [...this.running].some(({ matter }) => matter !== undefined)
    const command = isTold ? undefined : this.commands.shift()
    const entry = command ?? (this.isBusy ? undefined : this.questions.shift())
    if (entry) this.run(entry)
  }

  private async run(entry: Entry) {
    this.running.add(entry)
    try {
      const answer = await entry.run()
      for (const hear of entry.answer) hear(entry.isWanted ? answer : 'dropped')
    } finally {
      this.running.delete(entry)
      this.next()
    }
  }
}
