import type { Result } from '../../../platform/result'
import type { Reply } from '../../../platform/server/client'

/** The server's list of a lamp's alarms, or of its scent timers. */
export interface ServerBook<Entry extends object> {
  /** The field with the number that the server gives. */
  number: keyof Entry
  list(): Promise<Entry[] | undefined>
  add(entry: Entry): Promise<Result<Partial<Entry>, { status: number }>>
  change(entry: Entry): Promise<Reply<unknown>>
  drop(entry: Entry): Promise<Reply<unknown>>
}

/** Whether the server has it; nothing where that can't be told. */
export type Kept = boolean | undefined

const isSame = <Entry extends object>(listed: Entry, sent: Entry) =>
  Object.entries(sent).every(([name, value]) => !(name in listed) || listed[name as keyof Entry] === value)

/** Statuses of the phone are negative: the server has said nothing. */
const LOST = -1

/** An answer that was lost is neither yes nor no: the server may have obeyed all the same. Its list tells. */
export function askedTwice<Entry extends object>(server: ServerBook<Entry>) {
  const idOf = (entry: Entry) => Number(entry[server.number] ?? 0)
  let listed: number[] = []

  async function find(
    answer: Result<unknown, { status: number }>,
    isThere: (entries: Entry[]) => boolean,
  ): Promise<Kept> {
    if (answer.ok || answer.status > 0) return answer.ok
    const entries = await server.list()
    return entries && isThere(entries)
  }

  /** Nobody but this phone has just added one like that. */
  const findAdded = (entries: Entry[], sent: Entry) =>
    entries.find((one) => !listed.includes(idOf(one)) && isSame(one, sent))

  return {
    idOf,
    list: server.list,
    /** What its user has seen. */
    noteListed(entries: Entry[]) {
      listed = entries.map(idOf)
    },
    findAdded,
    /** Gives a new entry its number, which the server may leave out of its answer. */
    async add(entry: Entry): Promise<Kept> {
      const answer = await server.add(entry)
      let number = answer.ok ? answer.data[server.number] : undefined
      const kept = await find(answer.ok && !number ? { ok: false, status: LOST } : answer, (entries) => {
        number = findAdded(entries, entry)?.[server.number]
        return number !== undefined
      })
      if (number) Object.assign(entry, { [server.number]: number })
      return kept
    },
    change: async (entry: Entry) =>
      find(await server.change(entry), (entries) =>
        entries.some((one) => idOf(one) === idOf(entry) && isSame(one, entry)),
      ),
    drop: async (entry: Entry) =>
      find(await server.drop(entry), (entries) => !entries.some((one) => idOf(one) === idOf(entry))),
  }
}
