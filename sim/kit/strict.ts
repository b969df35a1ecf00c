import { Refused } from '../faults'

/** Asked of every object by Vue, by promises and by test tools. */
const ASKED_BY_TOOLS = /^(__|\$\$|then$|toJSON$|constructor$|nodeType$|asymmetricMatch$)/

function watched<T extends object>(object: T, missing: (name: string) => void): T {
  return new Proxy(object, {
    get(target, key) {
      const value = Reflect.get(target, key)
      if (value === undefined && typeof key === 'string' && !ASKED_BY_TOOLS.test(key)) missing(key)
      return value
    },
  })
}

/** Reports an operation that nobody plays yet. */
export const strict = <T extends object>(object: T, name: string, errors: string[]) =>
  watched(object, (missing) => errors.push(`the device kit does not know ${name}.${missing}`))

/** Reports a field that the page forgot, when the device needs it; the command fails. */
export const complete = <T extends object>(record: T, name: string, errors: string[]) =>
  watched(record, (missing) => {
    errors.push(`${name} misses ${missing}`)
    throw new Refused(-1)
  })

/** Makes one member for each name in a table. */
export const each = <Name extends string, Made>(names: object, make: (name: Name) => Made) =>
  Object.fromEntries(Object.keys(names).map((name) => [name, make(name as Name)]))
