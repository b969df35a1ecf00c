import { listOf, number, type Reader, record } from '../../../platform/read'
import type { Result } from '../../../platform/result'
import type { Reply } from '../../../platform/server/client'
import { local } from '../../../platform/storage/local'
import type { Outcome } from '../outcome'
import { keptOutcome } from '../shared/storedOutcome'

/** Alarms and the like stand in two books: the server's, for the app, and the lamp's own, by which it rings. */
export interface Books<Entry> {
  /** Nothing when they can't be told. */
  list(): Promise<Entry[] | undefined>
  /** A new one has its number as soon as the server has given it. `before`: as it was listed. */
  save(entry: Entry, before?: Entry): Promise<Outcome>
  /** Only switches it on or off, where that takes another way. */
  turn?(entry: Entry, before: Entry): Promise<Outcome>
  remove(entry: Entry): Promise<Outcome>
  /** The lamp has forgotten all of its own. */
  lose?(): Promise<void>
}

/** The server's book of one lamp. */
export interface ServerBook<Entry extends object> {
  /** The field with the number that the server gives. */
  number: keyof Entry
  list(): Promise<Entry[] | undefined>
  add(entry: Entry): Promise<Result<Partial<Entry>, object>>
  change(entry: Entry): Promise<Reply<unknown>>
  drop(entry: Entry): Promise<Reply<unknown>>
}

export interface LampBook<Entry> {
  write(entry: Entry): Promise<Outcome>
  /** One that the lamp doesn't know is dropped already. */
  drop(entry: Entry): Promise<Outcome>
}

export type KeepBooks<Entry> = (lamp: LampBook<Entry>) => Books<Entry>

async function writeAtServer<Entry extends object>(server: ServerBook<Entry>, entry: Entry): Promise<Outcome> {
  if (entry[server.number]) return keptOutcome(await server.change(entry))
  const added = await server.add(entry)
  const number = added.ok && added.data[server.number]
  // Without it the lamp couldn't be told which one it is.
  if (!number) return 'unsaved'
  Object.assign(entry, { [server.number]: number })
  return 'done'
}

/** What is only switched or deleted the lamp hears first, and has it back when the server doesn't take it. */
export const lampFirst =
  <Entry extends object>(server: ServerBook<Entry>): KeepBooks<Entry> =>
  (lamp) => {
    async function thenServer(told: Outcome, keep: () => Promise<Reply<unknown>>, before: Entry) {
      if (told !== 'done') return told
      const kept = keptOutcome(await keep())
      if (kept !== 'done') await lamp.write(before)
      return kept
    }
    return {
      list: server.list,
      async save(entry) {
        const kept = await writeAtServer(server, entry)
        return kept === 'done' ? lamp.write(entry) : kept
      },
      turn: async (entry, before) => thenServer(await lamp.write(entry), () => server.change(entry), before),
      remove: async (entry) => thenServer(await lamp.drop(entry), () => server.drop(entry), entry),
    }
  }

/** What the server has heard of and the lamp hasn't. */
interface Arrear<Entry> {
  id: number
  /** By which the lamp still rings; nothing where it never had it. */
  held?: Entry
  /** The server has dropped it. */
  dropped: boolean
}

/**
 * The server hears of everything first. Until the lamp has heard it too, the list shows what the lamp goes by: nothing rings
 * that no list shows, and nobody relies on what won't. `key`: where the phone remembers that. `silent`: how one looks that
 * the lamp doesn't have.
 */
export const serverFirst =
  <Entry extends object>(
    server: ServerBook<Entry>,
    read: Reader<Entry>,
    key: string,
    silent: Partial<Entry>,
  ): KeepBooks<Entry> =>
  (lamp) => {
    const readArrears = listOf(record({ id: number, dropped: false }, { held: read })) as Reader<Arrear<Entry>[]>
    const arrears = () => readArrears(local.get(key)) ?? []
    const idOf = (entry: Entry) => Number(entry[server.number])
    const arrearOf = (entry: Entry) => arrears().find(({ id }) => id === idOf(entry))

    async function tellLamp(arrear: Arrear<Entry>, tell: () => Promise<Outcome>) {
      const others = () => arrears().filter(({ id }) => id !== arrear.id)
      // First of all: the app may be closed before the lamp has answered.
      local.set(key, [...others(), arrear])
      const outcome = await tell()
      if (outcome === 'done') local.set(key, others())
      return outcome
    }

    async function remove(entry: Entry) {
      const arrear = arrearOf(entry)
      const kept = arrear?.dropped ? 'done' : keptOutcome(await server.drop(entry))
      if (kept !== 'done') return kept
      const held = arrear ? arrear.held : entry
      return tellLamp({ id: idOf(entry), held, dropped: true }, () => lamp.drop(entry))
    }

    return {
      async list() {
        const entries = await server.list()
        if (!entries) return undefined
        const kept = entries.map((entry) => {
          const arrear = arrearOf(entry)
          return arrear ? (arrear.held ?? { ...entry, ...silent }) : entry
        })
        return [...kept, ...arrears().flatMap(({ dropped, held }) => (dropped && held ? [held] : []))]
      },
      async save(entry, before) {
        if (arrearOf(entry)?.dropped) {
          // To the server it is a new one.
          const gone = await remove(entry)
          if (gone !== 'done') return gone
          delete entry[server.number]
          return this.save(entry)
        }
        const kept = await writeAtServer(server, entry)
        if (kept !== 'done') return kept
        const { held } = arrearOf(entry) ?? { held: before }
        return tellLamp({ id: idOf(entry), held, dropped: false }, () => lamp.write(entry))
      },
      remove,
      async lose() {
        const lost = ((await server.list()) ?? []).map((entry) => ({ id: idOf(entry), dropped: false }))
        local.set(key, lost)
      },
    }
  }
