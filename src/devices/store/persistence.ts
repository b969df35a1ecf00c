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
export function restoreRecord<T extends object>(key: string, defaults: T): T {
  const stored = local.get<Partial<T>>(key)
  return { ...defaults, ...(typeof stored === 'object' ? stored : undefined) }
}

export function restoreList<T>(key: string): T[] {
  const stored = local.get<T[]>(key)
  return Array.isArray(stored) ? stored : []
}
