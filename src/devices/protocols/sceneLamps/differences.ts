import { listOf, number, type Reader, record } from '../../../platform/read'
import { local } from '../../../platform/storage/local'

/** An entry in which server and lamp may differ. */
export interface Difference<Entry> {
  /** The server's number; 0 while it isn't known. */
  id: number
  /** The entry as the lamp still has it; missing if it never had it. */
  held?: Entry
  /** What the server may have stored. Only needed for a new entry, to find its number. */
  added?: Entry
  /** The server has deleted the entry. */
  dropped: boolean
  /**
   * The lamp hasn't answered: the command will be repeated. Phones store it under this name, which means "on" in
   * alarms.
   */
  isOpen: boolean
}

/** The differences that the phone remembers, stored under `key`. */
export function storedDifferences<Entry extends object>(key: string, read: Reader<Entry>) {
  const readAll = listOf(record({ id: number, dropped: false, isOpen: false }, { held: read, added: read })) as Reader<
    Difference<Entry>[]
  >

  const list = () => readAll(local.get(key)) ?? []
  const replace = (differences: Difference<Entry>[]) => local.set(key, differences)
  const others = (id: number) => list().filter((other) => other.id !== id)

  return {
    list,
    replace,
    find: (id: number) => (id ? list().find((difference) => difference.id === id) : undefined),
    remove: (id: number) => replace(others(id)),
    /** Replaces an earlier difference of the same entry. Several new entries may still lack their number. */
    remember: (difference: Difference<Entry>) =>
      replace([...(difference.id ? others(difference.id) : list()), difference]),
  }
}
