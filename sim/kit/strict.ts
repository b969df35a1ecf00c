import { Refused } from '../faults'

/** Members that Vue, promises and test tools look for in every object. */
const ASKED_BY_TOOLS = /^(__|\$\$|then$|toJSON$|constructor$|nodeType$|asymmetricMatch$)/

/** Hides the members that `offers` refuses, and calls `missing` when one of them is read. */
export function watched<T extends object>(
  object: T,
  offers: (name: string) => boolean,
  missing: (name: string) => void,
) {
  return new Proxy(object, {
    has: (_, key) => typeof key !== 'string' || offers(key),
    get(target, key) {
      if (typeof key !== 'string' || offers(key)) return Reflect.get(target, key)
      if (!ASKED_BY_TOOLS.test(key)) missing(key)
      return undefined
    },
  })
}

/** When the device reads a field that the page has not sent, the command fails and the field is reported. */
export const complete = <T extends object>(record: T, name: string, errors: string[]) =>
  watched(
    record,
    (field) => record[field as keyof T] !== undefined,
    (missing) => {
      errors.push(`${name} misses ${missing}`)
      throw new Refused(-1)
    },
  )

/** Makes one member for each name in a table. */
export const each = <Name extends string, Made>(names: object, make: (name: Name) => Made) =>
  Object.fromEntries(Object.keys(names).map((name) => [name, make(name as Name)]))
