import { secondsEastOfUtc, timestamp } from './time/clock'
import { SECONDS_PER_DAY, SECONDS_PER_HOUR } from './time/units'

/**
 * Turns unknown data into typed data, or into `undefined` if it can't be used. All data from the server, the phone, the
 * devices and the storage passes a reader. Numbers may come as text, and text as numbers.
 */
export type Reader<T> = (given: unknown) => T | undefined

/** The type that a reader returns. */
export type Read<Given> = Given extends Reader<infer T> ? T : Given

export const anything: Reader<unknown> = (given) => given

/** For answers without data: it only matters that they came. */
export const noData: Reader<null> = () => null

export const text: Reader<string> = (given) =>
  typeof given === 'string' || typeof given === 'number' ? String(given) : undefined

/** A text that isn't empty. */
export const id: Reader<string> = (given) => text(given) || undefined

export const number: Reader<number> = (given) => {
  const value = typeof given === 'string' && given.trim() ? Number(given) : given
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined
}

export const boolean: Reader<boolean> = (given) => {
  const word = String(given)
  return ['true', '1'].includes(word) || (['false', '0'].includes(word) ? false : undefined)
}

/** Like `boolean`, but other values count too: as in an `if`. */
export const flag: Reader<boolean> = (given) => boolean(given) ?? Boolean(given)

const SECONDS_PER_YEAR = 365 * SECONDS_PER_DAY

/** Epoch seconds of a past event. It may seem to be in the future, since the phone's clock may be slow. */
export const time: Reader<number> = (given) => {
  const seconds = number(given) ?? -1
  return seconds >= 0 && seconds < timestamp() + SECONDS_PER_YEAR ? seconds : undefined
}

/** Seconds east of UTC; by default those of the phone. */
export const zone: Reader<number> = (given) => {
  const seconds = number(given) ?? Number.NaN
  return Math.abs(seconds) <= 14 * SECONDS_PER_HOUR ? seconds : secondsEastOfUtc()
}

/** "2025-05-01", also where it comes with slashes or a time of day. */
export const day: Reader<string> = (given) => /^\d{4}-\d\d-\d\d/.exec(text(given)?.replace(/\//g, '-') ?? '')?.[0]

/** Data that may come as JSON text, for example from the page's address. */
export const jsonOf =
  <T>(read: Reader<T>): Reader<T> =>
  (given) => {
    try {
      return read(typeof given === 'string' ? JSON.parse(given) : given)
    } catch {
      return undefined
    }
  }

/** One of these texts. */
export const oneOf =
  <Word extends string>(...words: Word[]): Reader<Word> =>
  (given) =>
    words.find((word) => word === given)

/** Fails on missing data. `listOf` alone reads it as an empty list, which would mean that there are no entries. */
export const required =
  <T>(read: Reader<T>): Reader<T> =>
  (given) =>
    given == null ? undefined : read(given)

export const or =
  <T>(read: Reader<T>, otherwise: T): Reader<T> =>
  (given) =>
    read(given) ?? otherwise

/** In place of a reader, a record can name a default value. It also tells the type. */
function readerOf(member: unknown): Reader<unknown> {
  if (typeof member === 'function') return member as Reader<unknown>
  if (member && typeof member === 'object') return or<unknown>(record(member), member)
  const read = { string: text, number, boolean }[typeof member as 'string']
  return (given) => read(given) ?? member
}

/** A missing list is read as an empty one. Unreadable entries are left out. */
export function listOf<Entry>(entry: Entry): Reader<Read<Entry>[]> {
  const read = readerOf(entry)
  return (given) => {
    if (given == null) return []
    return Array.isArray(given) ? (given.map(read).filter((value) => value !== undefined) as Read<Entry>[]) : undefined
  }
}

/** Like `listOf`, but anything else than a list is read as an empty one, so that the rest of the record can be used. */
export const seriesOf = <Entry>(entry: Entry): Reader<Read<Entry>[]> => or(listOf(entry), [])

const isRecord = (given: unknown): given is Record<string, unknown> =>
  typeof given === 'object' && given !== null && !Array.isArray(given)

/**
 * Reads an object. Without a member of `must` it is unreadable; members of `may` are optional. Unknown members stay in
 * it, since some records are sent back to where they came from. A missing object is read as an empty one.
 */
export function record<Must extends object, May extends object = object>(
  must: Must,
  may = {} as May,
): Reader<{ [Name in keyof Must]: Read<Must[Name]> } & { [Name in keyof May]?: Read<May[Name]> }> {
  const readers = Object.entries({ ...may, ...must }).map(([name, member]) => [name, readerOf(member)] as const)
  return (given) => {
    if (given != null && !isRecord(given)) return undefined
    const members = { ...given }
    for (const [name, read] of readers) {
      const value = read(members[name])
      if (value !== undefined) members[name] = value
      else if (name in must) return undefined
      else delete members[name]
    }
    return members as never
  }
}

/** An object whose names aren't known in advance, with values of one type. */
export const tableOf =
  <Entry>(read: Reader<Entry>): Reader<Record<string, Entry>> =>
  (given) => {
    if (!isRecord(given)) return undefined
    const entries = Object.entries(given).map(([name, entry]) => [name, read(entry)])
    return Object.fromEntries(entries.filter(([, entry]) => entry !== undefined))
  }
