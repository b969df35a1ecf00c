import { listOf, type Reader, record } from '../platform/read'
import { local } from '../platform/storage/local'

type Members = Record<string, unknown>

/** Overwrites the given members. `null` turns all members into empty texts. */
export function mergeInto(record: object, given: object | null) {
  const members = record as Members
  if (given) Object.assign(members, given)
  else for (const name of Object.keys(members)) members[name] = ''
}

/** Merges the given members, and stores the whole record for the next launch. */
export function persistRecord(key: string, record: object, given: object | null) {
  mergeInto(record, given)
  local.set(key, record)
}

/** A stored record, with defaults for missing members. A log-out leaves an empty text, which counts as no record. */
export const restoreRecord = <T extends object>(key: string, defaults: T): T =>
  (record(defaults) as Reader<T>)(local.get(key)) ?? { ...defaults }

export const restoreList = <T>(key: string, entry: Reader<T>): T[] => listOf(entry)(local.get(key)) ?? []
