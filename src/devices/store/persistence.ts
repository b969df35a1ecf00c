import { listOf, type Reader, record } from '../../platform/read'
import { local } from '../../platform/storage/local'

type Members = Record<string, unknown>

/** Given members win, the others stay; given none, every member becomes the empty text but keeps its place. */
export function mergeInto(record: object, given: object | null) {
  const members = record as Members
  if (given) Object.assign(members, given)
  else for (const name of Object.keys(members)) members[name] = ''
}

/** Merges and writes the whole record, so that the next launch finds it under its key. */
export function persistRecord(key: string, record: object, given: object | null) {
  mergeInto(record, given)
  local.set(key, record)
}

/** A record of an earlier launch laid over its defaults; a log-out leaves an empty text, which counts as none. */
export const restoreRecord = <T extends object>(key: string, defaults: T): T =>
  (record(defaults) as Reader<T>)(local.get(key)) ?? { ...defaults }

export const restoreList = <T>(key: string, entry: Reader<T>): T[] => listOf(entry)(local.get(key)) ?? []
