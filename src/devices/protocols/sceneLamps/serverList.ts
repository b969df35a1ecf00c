import type { Result } from '../../../platform/result'
import type { Refusal, Reply } from '../../../platform/server/client'

/** The server's list of a lamp's alarms, or of its scent timers. */
export interface ServerList<Entry extends object> {
  /** The field with the number that the server assigns. */
  number: keyof Entry
  list(): Promise<Entry[] | undefined>
  add(entry: Entry): Promise<Result<Partial<Entry>, Pick<Refusal, 'isDecision'>>>
  change(entry: Entry): Promise<Reply<unknown>>
  drop(entry: Entry): Promise<Reply<unknown>>
}

/** Whether the server has saved the change; `undefined` if unknown. */
export type Kept = boolean | undefined

const isSame = <Entry extends object>(listed: Entry, sent: Entry) =>
  Object.entries(sent).every(([name, value]) => !(name in listed) || listed[name as keyof Entry] === value)

/** After a lost answer the server may have saved the change or not. This checks its list to find out. */
export function checked<Entry extends object>(server: ServerList<Entry>) {
  const idOf = (entry: Entry) => Number(entry[server.number] ?? 0)
  let listed: number[] = []

  async function wasSaved(
    answer: Result<unknown, Pick<Refusal, 'isDecision'>>,
    isThere: (entries: Entry[]) => boolean,
  ): Promise<Kept> {
    if (answer.ok || answer.isDecision) return answer.ok
    const entries = await server.list()
    return entries && isThere(entries)
  }

  /** An equal entry that wasn't listed before must be the one that this phone has added. */
  const findAdded = (entries: Entry[], sent: Entry) =>
    entries.find((one) => !listed.includes(idOf(one)) && isSame(one, sent))

  return {
    idOf,
    list: server.list,
    /** Remembers which entries are already there. */
    noteListed(entries: Entry[]) {
      listed = entries.map(idOf)
    },
    findAdded,
    /** Gives a new entry its number, which the server may leave out of its answer. */
    async add(entry: Entry): Promise<Kept> {
      const answer = await server.add(entry)
      let number = answer.ok ? answer.data[server.number] : undefined
      // An answer without the number is as good as a lost one: only the list tells it.
      const kept = await wasSaved(answer.ok && !number ? { ok: false } : answer, (entries) => {
        number = findAdded(entries, entry)?.[server.number]
        return number !== undefined
      })
      if (number) {
        Object.assign(entry, { [server.number]: number })
        listed.push(Number(number))
      }
      return kept
    },
    change: async (entry: Entry) =>
      wasSaved(await server.change(entry), (entries) =>
        entries.some((one) => idOf(one) === idOf(entry) && isSame(one, entry)),
      ),
    drop: async (entry: Entry) =>
      wasSaved(await server.drop(entry), (entries) => !entries.some((one) => idOf(one) === idOf(entry))),
  }
}
