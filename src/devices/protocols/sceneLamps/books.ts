import { listOf, number, type Reader, record } from '../../../platform/read'
import { local } from '../../../platform/storage/local'
import type { Outcome } from '../../capabilities/outcome'
import { askedTwice, type Kept, type ServerBook } from './serverBook'

/** Alarms and the like stand in two books: the server's, for the app, and the lamp's own, by which it rings. */
interface Books<Entry> {
  /** Nothing when they can't be told. */
  list(): Promise<Entry[] | undefined>
  /** A new one has its number as soon as the server has given it. `before`: as it was listed. */
  save(entry: Entry, before?: Entry): Promise<Outcome>
  /** Only switches it on or off, where that takes another way. */
  turn?(entry: Entry, before: Entry): Promise<Outcome>
  remove(entry: Entry): Promise<Outcome>
  /** The lamp has forgotten all of its own. */
  lose(): Promise<void>
  /** The lamp is there again: it hears what it hasn't answered yet. */
  catchUp(): Promise<unknown>
}

/** `silent`: the lamp hasn't answered, and may have heard it or not. */
export type Heard = 'done' | 'refused' | 'silent'

interface LampBook<Entry> {
  write(entry: Entry): Promise<Heard>
  /** One that the lamp doesn't know is dropped already. */
  drop(entry: Entry): Promise<Heard>
}

export type KeepBooks<Entry> = (lamp: LampBook<Entry>) => Books<Entry>

/** Where the two books may differ. */
interface Difference<Entry> {
  /** The server's number; 0 while it isn't known. */
  id: number
  /** By which the lamp still rings; nothing where it never had it. */
  held?: Entry
  /** One that the server may have added. */
  added?: Entry
  /** The server has dropped it. */
  dropped: boolean
  /** The lamp is told again until it answers. A refusal is an answer. */
  isOpen: boolean
}

interface Manner<Entry> {
  read: Reader<Entry>
  /** Where the phone remembers the differences. */
  key: string
  /** How one looks that the lamp doesn't have. */
  silent: Partial<Entry>
  /** The lamp hears first what is only switched or deleted. */
  lampFirst?: boolean
}

/**
 * Nobody can read what such a lamp holds. So the phone remembers where the two books may differ: the list shows what the lamp
 * goes by, and the lamp is told again what it hasn't answered.
 */
export const keepBooks =
  <Entry extends object>(book: ServerBook<Entry>, { read, key, silent, lampFirst }: Manner<Entry>): KeepBooks<Entry> =>
  (lamp) => {
    const server = askedTwice(book)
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
      say: () => Promise<Heard>,
    ): Promise<Outcome> {
      // First of all: the app may be closed before the lamp has answered.
      differ({ ...difference, isOpen: true })
      let heard = await say()
      if (heard === 'silent') heard = await say()
      if (heard === 'done') agree(difference.id)
      else differ({ ...difference, isOpen: heard === 'silent' })
      return heard === 'done' ? 'done' : 'unheard'
    }

    /** The server hears first of what is new or changed. */
    async function save(entry: Entry, before?: Entry): Promise<Outcome> {
      const difference = differenceOf(entry)
      if (difference?.dropped) {
        // To the server it is a new one.
        const gone = await remove(entry)
        if (gone !== 'done') return gone
        delete entry[book.number]
        return save(entry)
      }
      const kept = await (idOf(entry) ? server.change(entry) : server.add(entry))
      const held = difference ? difference.held : before
      // Whichever of the two the server has, the lamp will hear it.
      if (kept === undefined) differ({ id: idOf(entry), held, added: entry, dropped: false, isOpen: true })
      if (!kept) return 'unsaved'
      return tellLamp({ id: idOf(entry), held, dropped: false }, () => lamp.write(entry))
    }

    /** The lamp has obeyed already. What the server refuses it takes back. */
    async function orBack(kept: Kept, held: Entry | undefined, before: Entry): Promise<Outcome> {
      const difference = { id: idOf(before), held, dropped: false }
      if (kept) agree(difference.id)
      else if (kept === undefined) differ({ ...difference, isOpen: true })
      else await tellLamp(difference, () => lamp.write(before))
      return kept ? 'done' : 'unsaved'
    }

    async function turn(entry: Entry, before: Entry): Promise<Outcome> {
      const told = await tellLamp({ id: idOf(entry), held: before, dropped: false }, () => lamp.write(entry))
      return told === 'done' ? orBack(await server.change(entry), entry, before) : told
    }

    async function remove(entry: Entry): Promise<Outcome> {
      const difference = differenceOf(entry)
      const held = difference ? difference.held : entry
      const id = idOf(entry)
      if (lampFirst && !difference) {
        const told = await tellLamp({ id, held, dropped: false }, () => lamp.drop(entry))
        return told === 'done' ? orBack(await server.drop(entry), undefined, entry) : told
      }
      const kept = difference?.dropped || (await server.drop(entry))
      return kept ? tellLamp({ id, held, dropped: true }, () => lamp.drop(entry)) : 'unsaved'
    }

    /** Tells the lamp what the server has by now. */
    async function settle(entries: Entry[]) {
      for (const { id, held, added, dropped, isOpen } of differences()) {
        if (!isOpen) continue
        const entry = id ? entries.find((one) => idOf(one) === id) : added && server.findAdded(entries, added)
        if (!id) agree(id)
        if (entry) await tellLamp({ id: idOf(entry), held, dropped }, () => lamp.write(entry))
        else if (held) await tellLamp({ id, held, dropped: true }, () => lamp.drop(held))
        else agree(id)
      }
    }

    async function list() {
      const entries = await server.list()
      if (!entries) return undefined
      await settle(entries)
      server.noteListed(entries)
      const kept = entries.map((entry) => {
        const difference = differenceOf(entry)
        return difference ? (difference.held ?? { ...entry, ...silent }) : entry
      })
      const stillHeld = differences().flatMap(({ dropped, held }) => (dropped && held ? [held] : []))
      return [...kept, ...stillHeld]
    }

    return {
      list,
      save,
      turn: lampFirst ? turn : undefined,
      remove,
      async lose() {
        const lost = ((await server.list()) ?? []).map((entry) => ({ id: idOf(entry), dropped: false, isOpen: false }))
        local.set(key, lost)
      },
      catchUp: async () => differences().some(({ isOpen }) => isOpen) && list(),
    }
  }
