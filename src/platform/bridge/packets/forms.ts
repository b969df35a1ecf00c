/** How a value is written as bytes of a message. */
export interface Form<T> {
  /** Its length in bytes. */
  size: number
  write(value: T): number[]
  /** Missing bytes count as 0. */
  read(bytes: number[]): T
}
type Value<Given> = Given extends Form<infer T> ? T : never

/** Big-endian. */
export const integer = (size: number, isSigned = false): Form<number> => ({
  size,
  write: (value) => Array.from({ length: size }, (_, place) => Math.floor(value / 256 ** (size - place - 1)) & 255),
  read(bytes) {
    const whole = Array.from({ length: size }, (_, place) => bytes[place] ?? 0)
    const value = whole.reduce((sum, byte) => 256 * sum + byte, 0)
    return isSigned && value >= 2 ** (8 * size - 1) ? value - 2 ** (8 * size) : value
  },
})
export const UINT8 = integer(1)
export const USHORT = integer(2)
export const UINT32 = integer(4)
export const INT32 = integer(4, true)

const textOf = (bytes: number[]) => String.fromCharCode(...bytes)

/** One byte for each character, filled up with zeros. */
export const char13: Form<string> = {
  size: 13,
  write: (text) => Array.from({ length: 13 }, (_, place) => text.charCodeAt(place) & 255),
  read: textOf,
}

/** Text up to the end of the message. */
export const restText: Form<string> = {
  size: Number.POSITIVE_INFINITY,
  write: (text) => Array.from(text, (letter) => letter.charCodeAt(0) & 255),
  read: textOf,
}

export const bytes = (size: number): Form<number[]> => ({
  size,
  write: (value) => value,
  read: (given) => given,
})

/** A record whose fields follow each other. */
export function fields<Forms extends Record<string, Form<unknown>>>(
  forms: Forms,
): Form<{ [Name in keyof Forms]: Value<Forms[Name]> }> {
  const entries = Object.entries(forms)
  return {
    size: entries.reduce((sum, [, { size }]) => sum + size, 0),
    write: (values) => entries.flatMap(([name, form]) => form.write(values[name])),
    read(given) {
      let end = 0
      const values = entries.map(([name, { size, read }]) => {
        const begin = end
        end += size
        return [name, read(given.slice(begin, end))]
      })
      return Object.fromEntries(values)
    },
  }
}

/** A list up to the end of the message. */
export const groups = <T>({ size, write, read }: Form<T>): Form<T[]> => ({
  size: Number.POSITIVE_INFINITY,
  write: (values) => values.flatMap(write),
  read: (given) =>
    Array.from({ length: Math.ceil(given.length / size) }, (_, place) =>
      read(given.slice(size * place, size * (place + 1))),
    ),
})
