import { secondsEastOfUtc, timestamp } from './time/clock'

/**
 * What the server, the phone, the devices and the phone's storage send is written by others. A reader makes of it what
 * the rest can trust, and answers nothing where it is of no use. Numbers may come as text, and texts as numbers.
 */
export type Reader<T> = (given: unknown) => T | undefined

/** What a reader reads. */
export type Read<Given> = Given extends Reader<infer T> ? T : Given

export const anything: Reader<unknown> = (given) => given

/** Where it only counts that something came. */
export const nothing: Reader<null> = () => null

export const text: Reader<string> = (given) =>
  typeof given === 'string' || typeof given === 'number' ? String(given) : undefined

/** A text that isn't empty. */
export const id: Reader<string> = (given) => text(given) || undefined

export const number: Reader<number> = (given) => {
  const value = typeof given === 'string' && given.trim() ? Number(given) : given
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined
}

export const yes: Reader<boolean> = (given) => {
  const said = String(given)
  return ['true', '1'].includes(said) || (['false', '0'].includes(said) ? false : undefined)
}

/** Anything but a no is a yes here. */
export const flag: Reader<boolean> = (given) => yes(given) ?? Boolean(given)

const HOUR = 3600
const YEAR = 365 * 24 * HOUR

/** Epoch seconds of something that has happened; the phone's clock may be slow. */
export const time: Reader<number> = (given) => {
  const seconds = number(given) ?? -1
  return seconds >= 0 && seconds < timestamp() + YEAR ? seconds : undefined
}

/** Seconds east of UTC. Who can't tell lives where the phone is. */
export const zone: Reader<number> = (given) => {
  const seconds = number(given) ?? Number.NaN
  return Math.abs(seconds) <= 14 * HOUR ? seconds : secondsEastOfUtc()
}

/** "2025-05-01", also where it comes with slashes or a time of day. */
export const day: Reader<string> = (given) => /^\d{4}-\d\d-\d\d/.exec(text(given)?.replace(/\//g, '-') ?? '')?.[0]

/** A record that may come as its JSON text, as in an address. */
export const textOf =
  <T>(read: Reader<T>): Reader<T> =>
  (given) => {
    try {
      return read(typeof given === 'string' ? JSON.parse(given) : given)
    } catch {
      return undefined
    }
  }

/** One of these words. */
export const oneOf =
  <Word extends string>(...words: Word[]): Reader<Word> =>
  (given) =>
    words.find((word) => word === given)

/** What was promised can't be missing: nothing at all doesn't pass for an empty list, which would say that there is none. */
export const promised =
  <T>(read: Reader<T>): Reader<T> =>
  (given) =>
    given == null ? undefined : read(given)

export const or =
  <T>(read: Reader<T>, otherwise: T): Reader<T> =>
  (given) =>
    read(given) ?? otherwise

/** A plain value, or a record of them, stands for its kind, and for itself where there is nothing of that kind. */
function readerOf(member: unknown): Reader<unknown> {
  if (typeof member === 'function') return member as Reader<unknown>
  if (member && typeof member === 'object') return or<unknown>(record(member), member)
  const read = { string: text, number, boolean: yes }[typeof member as 'string']
  return (given) => read(given) ?? member
}

/** A list that is missing is an empty one, and entries of no use are left out. */
export function listOf<Entry>(entry: Entry): Reader<Read<Entry>[]> {
  const read = readerOf(entry)
  return (given) => {
    if (given == null) return []
    return Array.isArray(given) ? (given.map(read).filter((value) => value !== undefined) as Read<Entry>[]) : undefined
  }
}

/** One of many lists in a record: what is no list counts as an empty one, and the others still count. */
export const seriesOf = <Entry>(entry: Entry): Reader<Read<Entry>[]> => or(listOf(entry), [])

const isRecord = (given: unknown): given is Record<string, unknown> =>
  typeof given === 'object' && !Array.isArray(given)

/**
 * A record has all members of the first kind, or it is of no use, and those of the second kind where they are there. What
 * else it holds stays in it, for whoever gets it back.
 */
export function record<Must extends object, May extends object = object>(
  must: Must,
  may = {} as May,
): Reader<{ [Name in keyof Must]: Read<Must[Name]> } & { [Name in keyof May]?: Read<May[Name]> }> {
  const readers = Object.entries({ ...may, ...must }).map(([name, member]) => [name, readerOf(member)] as const)
  return (given = {}) => {
    if (!isRecord(given)) return undefined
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

/** Entries of one kind by names that nobody knows before. */
export const tableOf =
  <Entry>(read: Reader<Entry>): Reader<Record<string, Entry>> =>
  (given) => {
    if (!given || !isRecord(given)) return undefined
    const entries = Object.entries(given).map(([name, entry]) => [name, read(entry)])
    return Object.fromEntries(entries.filter(([, entry]) => entry !== undefined))
  }
