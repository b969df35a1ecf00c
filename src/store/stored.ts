import { watch } from 'vue'
import type { Reader } from '../platform/read'
import { local } from '../platform/storage/local'

/** A member of the state that outlives a restart of the app. */
interface Stored<T> {
  /** Its name in the phone's storage, where an earlier version of the app may have written it. */
  key: string
  /** Reads it back. From nothing it makes the first value. */
  read: Reader<T>
  /** What is stored of it. */
  save(value: T): unknown
}

type Members = Record<string, Stored<unknown>>
type StateOf<Table extends Members> = { [Name in keyof Table]: Table[Name] extends Stored<infer T> ? T : never }

export const stored = <T>(key: string, read: Reader<T>, save: (value: T) => unknown = (value) => value): Stored<T> => ({
  key,
  read,
  save,
})

const stateOf = <Table extends Members>(members: Table, read: (member: Stored<unknown>) => unknown) =>
  Object.fromEntries(Object.entries(members).map(([name, member]) => [name, read(member)])) as StateOf<Table>

export const firstValues = <Table extends Members>(members: Table) => stateOf(members, ({ read }) => read(undefined))

/** The values of the last launch. A log-out leaves empty texts, which count as nothing. */
export const restored = <Table extends Members>(members: Table) =>
  stateOf(members, ({ key, read }) => read(local.get(key)) ?? read(undefined))

/** Stores each change at once, since the phone may close the page at any time. */
export function storeChanges(members: Members, state: Record<string, unknown>) {
  for (const [name, { key, save }] of Object.entries(members)) {
    watch(
      () => JSON.stringify(save(state[name])),
      (text) => local.set(key, text),
      { flush: 'sync' },
    )
  }
}

/** Leaves nothing for the next launch. */
export function emptyStorage(members: Members) {
  for (const { key } of Object.values(members)) local.set(key, '')
}
