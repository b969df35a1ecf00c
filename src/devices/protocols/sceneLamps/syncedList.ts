import type { Reader } from '../../../platform/read'
import type { Outcome } from '../../capabilities/outcome'
import { type Difference, storedDifferences } from './differences'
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

export interface LampStore<Entry> {
  write(entry: Entry): Promise<LampAnswer>
  /** Also succeeds if the lamp doesn't have the entry. */
  drop(entry: Entry): Promise<LampAnswer>
}

export interface SyncOptions<Entry> {
  /** Reads a stored entry, also a new one without a number. */
  read: Reader<Entry>
  /** The key under which the phone stores the differences. */
  key: string
  /** The values with which an entry is shown as off, if the lamp doesn't have it. */
  shownAsOff: Partial<Entry>
  /** When an entry is switched or deleted, the lamp has to confirm before the server is told. */
  lampFirst?: boolean
}

/**
 * The entries in these lamps can't be read. So the phone remembers where server and lamp may differ: the list shows
 * what the lamp acts on, and commands that the lamp hasn't answered are repeated. Each difference tells what the lamp
 * still has (`held`), and whether the server has deleted the entry (`dropped`).
 */
export function syncedList<Entry extends object>(
  serverList: ServerList<Entry>,
  lamp: LampStore<Entry>,
  { read, key, shownAsOff, lampFirst }: SyncOptions<Entry>,
): SyncedList<Entry> {
  const server = checked(serverList)
  const { idOf } = server
  const differences = storedDifferences(key, read)
  const differenceOf = (entry: Entry) => differences.find(idOf(entry))

  async function tellLamp(
    difference: Omit<Difference<Entry>, 'isOpen'>,
    tellNow: () => Promise<LampAnswer>,
  ): Promise<Outcome> {
    // Stored first, since the app may be closed before the lamp has answered.
    differences.remember({ ...difference, isOpen: true })
    let answer = await tellNow()
    if (answer === 'silent') answer = await tellNow()
    if (answer === 'done') differences.remove(difference.id)
    else differences.remember({ ...difference, isOpen: answer === 'silent' })
    return answer === 'done' ? 'done' : 'unconfirmed'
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
    if (kept === undefined) differences.remember({ id: idOf(entry), held, added: entry, dropped: false, isOpen: true })
    if (!kept) return 'unsaved'
    return tellLamp({ id: idOf(entry), held, dropped: false }, () => lamp.write(entry))
  }

  /**
   * The lamp has made a change, and has `held` now. `kept`: whether the server has made it, too. If the server has
   * refused it, the lamp gets back what it had `before`.
   */
  async function finishOrUndo(kept: Kept, { held, before }: { held?: Entry; before: Entry }): Promise<Outcome> {
    const difference = { id: idOf(before), held, dropped: false }
    if (kept) differences.remove(difference.id)
    else if (kept === undefined) differences.remember({ ...difference, isOpen: true })
    else await tellLamp(difference, () => lamp.write(before))
    return kept ? 'done' : 'unsaved'
  }

  async function turn(entry: Entry, before: Entry): Promise<Outcome> {
    const outcome = await tellLamp({ id: idOf(entry), held: before, dropped: false }, () => lamp.write(entry))
    return outcome === 'done' ? finishOrUndo(await server.change(entry), { held: entry, before }) : outcome
  }

  async function remove(entry: Entry): Promise<Outcome> {
    const difference = differenceOf(entry)
    const held = difference ? difference.held : entry
    const id = idOf(entry)
    // If the server then refuses, the lamp gets `entry` back. That is only right if the lamp had the same one as the
    // server.
    if (lampFirst && !difference) {
      const outcome = await tellLamp({ id, held, dropped: false }, () => lamp.drop(entry))
      return outcome === 'done' ? finishOrUndo(await server.drop(entry), { before: entry }) : outcome
    }
    const kept = difference?.dropped || (await server.drop(entry))
    // It is unknown whether the server has deleted it: the lamp will do what the server's list tells.
    if (kept === undefined) differences.remember({ id, held, dropped: false, isOpen: true })
    return kept ? tellLamp({ id, held, dropped: true }, () => lamp.drop(entry)) : 'unsaved'
  }

  /** The number of changes that have begun, and of those that have ended. */
  let begun = 0
  let ended = 0
  let repeating: Promise<unknown> = Promise.resolve()

  /** Marks a change by the user. It follows repeated commands, so that they don't undo it. */
  const changing =
    <Given extends unknown[]>(change: (...given: Given) => Promise<Outcome>) =>
    async (...given: Given) => {
      begun++
      await repeating
      const outcome = await change(...given)
      ended++
      return outcome
    }

  /** Finds the numbers of new entries whose answer was lost. The others have never reached the server. */
  function identifyAdded(entries: Entry[]) {
    let others = entries
    const identified = differences.list().flatMap((difference) => {
      if (difference.id) return [difference]
      const entry = difference.added && server.findAdded(others, difference.added)
      others = others.filter((other) => other !== entry)
      return entry ? [{ ...difference, id: idOf(entry) }] : []
    })
    differences.replace(identified)
  }

  /** Repeats unanswered commands, with what the server has now. */
  async function repeatOpen(entries: Entry[]) {
    identifyAdded(entries)
    for (const { id, held, dropped, isOpen } of differences.list()) {
      if (!isOpen) continue
      const entry = entries.find((one) => idOf(one) === id)
      if (entry) await tellLamp({ id, held, dropped }, () => lamp.write(entry))
      else if (held) await tellLamp({ id, held, dropped: true }, () => lamp.drop(held))
      else differences.remove(id)
    }
    server.noteListed(entries)
  }

  async function list() {
    const endedBefore = ended
    const entries = await server.list()
    if (!entries) return undefined
    // Only if all changes had ended before the request. Otherwise its answer may be out of date.
    if (begun === endedBefore) repeating = repeating.then(() => repeatOpen(entries))
    await repeating
    const kept = entries.map((entry) => {
      const difference = differenceOf(entry)
      return difference ? (difference.held ?? { ...entry, ...shownAsOff }) : entry
    })
    const stillHeld = differences.list().flatMap(({ dropped, held }) => (dropped && held ? [held] : []))
    return [...kept, ...stillHeld]
  }

  return {
    list,
    save: changing(save),
    turn: lampFirst ? changing(turn) : undefined,
    remove: changing(remove),
    async lose() {
      const lost = ((await server.list()) ?? []).map((entry) => ({ id: idOf(entry), dropped: false, isOpen: false }))
      differences.replace(lost)
    },
    catchUp: async () => differences.list().some(({ isOpen }) => isOpen) && list(),
  }
}
