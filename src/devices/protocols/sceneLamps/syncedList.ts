import { listOf, number, type Reader, record } from '../../../platform/read'
import { local } from '../../../platform/storage/local'
import type { Outcome } from '../../capabilities/outcome'
import { checked, type Kept, type ServerList } from './serverList'

/** Alarms or scent timers, which are stored twice: on the server, for the app, and in the lamp, which acts on them. */
interface SyncedList<Entry> {
  /** `undefined` if they can't be loaded. */
  list(): Promise<Entry[] | undefined>
  /** Gives a new entry the number that the server has assigned. `before`: the entry as it was listed. */
  save(entry: Entry, before?: Entry): Promise<Outcome>
  /** Only switches an entry on or off, for lamps that do this in another way than other changes. */
  turn?(entry: Entry, before: Entry): Promise<Outcome>
  remove(entry: Entry): Promise<Outcome>
  /** The lamp was reset, and has lost its entries. */
  lose(): Promise<void>
  /** The lamp is connected again: repeats the commands that it hasn't answered. */
  catchUp(): Promise<unknown>
}

/** `silent`: the lamp hasn't answered. It may have made the change or not. */
export type LampAnswer = 'done' | 'refused' | 'silent'

interface LampStore<Entry> {
  write(entry: Entry): Promise<LampAnswer>
  /** Also succeeds if the lamp doesn't have the entry. */
  drop(entry: Entry): Promise<LampAnswer>
}

export type MakeSyncedList<Entry> = (lamp: LampStore<Entry>) => SyncedList<Entry>

/** An entry in which server and lamp may differ. */
interface Difference<Entry> {
  /** The server's number; 0 while it isn't known. */
  id: number
  /** The entry as the lamp still has it; missing if it never had it. */
  held?: Entry
  /** A new entry that the server may have stored. */
  added?: Entry
  /** The server has deleted the entry. */
  dropped: boolean
  /** The lamp hasn't answered: the command will be repeated. */
  isOpen: boolean
}

interface Options<Entry> {
  read: Reader<Entry>
  /** The key under which the phone stores the differences. */
  key: string
  /** The values that show an entry as off, if the lamp doesn't have it. */
  silent: Partial<Entry>
  /** When an entry is switched or deleted, the lamp has to confirm before the server is told. */
  lampFirst?: boolean
}

/**
 * The entries in these lamps can't be read. So the phone remembers where server and lamp may differ: the list shows
 * what the lamp acts on, and commands that the lamp hasn't answered are repeated.
 */
export const syncedList =
  <Entry extends object>(
    serverList: ServerList<Entry>,
    { read, key, silent, lampFirst }: Options<Entry>,
  ): MakeSyncedList<Entry> =>
  (lamp) => {
    const server = checked(serverList)
    const { idOf } = server
    const readAll = listOf(
      record({ id: number, dropped: false, isOpen: false }, { held: read, added: read }),
    ) as Reader<Difference<Entry>[]>
    const differences = () => readAll(local.get(key)) ?? []
    const differenceOf = (entry: Entry) => differences().find(({ id }) => id === idOf(entry))
    const agree = (on: number) =>
      local.set(
        key,
        differences().filter(({ id }) => id !== on),
      )

    function differ(difference: Difference<Entry>) {
      agree(difference.id)
      local.set(key, [...differences(), difference])
    }

    async function tellLamp(
      difference: Omit<Difference<Entry>, 'isOpen'>,
      say: () => Promise<LampAnswer>,
    ): Promise<Outcome> {
      // Stored first, since the app may be closed before the lamp has answered.
      differ({ ...difference, isOpen: true })
      let answer = await say()
      if (answer === 'silent') answer = await say()
      if (answer === 'done') agree(difference.id)
      else differ({ ...difference, isOpen: answer === 'silent' })
      return answer === 'done' ? 'done' : 'unheard'
    }

    /** Saves a new or changed entry on the server first, then in the lamp. */
    async function save(entry: Entry, before?: Entry): Promise<Outcome> {
      const difference = differenceOf(entry)
      if (difference?.dropped) {
        // The server has deleted it, so it has to be added again.
        const gone = await remove(entry)
        if (gone !== 'done') return gone
        delete entry[serverList.number]
        return save(entry)
      }
      const kept = await (idOf(entry) ? server.change(entry) : server.add(entry))
      const held = difference ? difference.held : before
      // It is unknown whether the server has saved the change: the lamp will get what the server's list has.
      if (kept === undefined) differ({ id: idOf(entry), held, added: entry, dropped: false, isOpen: true })
      if (!kept) return 'unsaved'
      return tellLamp({ id: idOf(entry), held, dropped: false }, () => lamp.write(entry))
    }

    /** The lamp has made the change already. If the server has refused it, it is undone in the lamp. */
    async function orUndo(kept: Kept, held: Entry | undefined, before: Entry): Promise<Outcome> {
      const difference = { id: idOf(before), held, dropped: false }
      if (kept) agree(difference.id)
      else if (kept === undefined) differ({ ...difference, isOpen: true })
      else await tellLamp(difference, () => lamp.write(before))
      return kept ? 'done' : 'unsaved'
    }

    async function turn(entry: Entry, before: Entry): Promise<Outcome> {
      const told = await tellLamp({ id: idOf(entry), held: before, dropped: false }, () => lamp.write(entry))
      return told === 'done' ? orUndo(await server.change(entry), entry, before) : told
    }

    async function remove(entry: Entry): Promise<Outcome> {
      const difference = differenceOf(entry)
      const held = difference ? difference.held : entry
      const id = idOf(entry)
      if (lampFirst && !difference) {
        const told = await tellLamp({ id, held, dropped: false }, () => lamp.drop(entry))
        return told === 'done' ? orUndo(await server.drop(entry), undefined, entry) : told
      }
      const kept = difference?.dropped || (await server.drop(entry))
      return kept ? tellLamp({ id, held, dropped: true }, () => lamp.drop(entry)) : 'unsaved'
    }

    /** The number of changes that have begun, and of those that are still running. */
    let begun = 0
    let running = 0
    let repeating: Promise<unknown> = Promise.resolve()

    /** Marks a change by the user. It follows repeated commands, so that they don't undo it. */
    const changing =
      <Given extends unknown[]>(change: (...given: Given) => Promise<Outcome>) =>
      async (...given: Given) => {
        begun++
        running++
        await repeating
        const outcome = await change(...given)
        running--
        return outcome
      }

    /** Repeats unanswered commands, with what the server has now. */
    async function repeatOpen(entries: Entry[]) {
      for (const { id, held, added, dropped, isOpen } of differences()) {
        if (!isOpen) continue
        const entry = id ? entries.find((one) => idOf(one) === id) : added && server.findAdded(entries, added)
        if (!id) agree(id)
        if (entry) await tellLamp({ id: idOf(entry), held, dropped }, () => lamp.write(entry))
        else if (held) await tellLamp({ id, held, dropped: true }, () => lamp.drop(held))
        else agree(id)
      }
      server.noteListed(entries)
    }

    async function list() {
      const before = running ? undefined : begun
      const entries = await server.list()
      if (!entries) return undefined
      // After a change since the request, the answer may be out of date.
      if (begun === before) repeating = repeating.then(() => repeatOpen(entries))
      await repeating
      const kept = entries.map((entry) => {
        const difference = differenceOf(entry)
        return difference ? (difference.held ?? { ...entry, ...silent }) : entry
      })
      const stillHeld = differences().flatMap(({ dropped, held }) => (dropped && held ? [held] : []))
      return [...kept, ...stillHeld]
    }

    return {
      list,
      save: changing(save),
      turn: lampFirst ? changing(turn) : undefined,
      remove: changing(remove),
      async lose() {
        const lost = ((await server.list()) ?? []).map((entry) => ({ id: idOf(entry), dropped: false, isOpen: false }))
        local.set(key, lost)
      },
      catchUp: async () => differences().some(({ isOpen }) => isOpen) && list(),
    }
  }
