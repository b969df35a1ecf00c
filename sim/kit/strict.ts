/** Asked of every object by Vue, by promises and by test tools. */
const ASKED_BY_TOOLS = /^(__|\$\$|then$|toJSON$|constructor$|nodeType$|asymmetricMatch$)/

/** Reports what is read and not there: an operation that nobody plays yet, or a field that the page forgot. */
export function strict<T extends object>(object: T, name: string, errors: string[]): T {
  return new Proxy(object, {
    get(target, key) {
      const value = Reflect.get(target, key)
      if (value === undefined && typeof key === 'string' && !(key in target) && !ASKED_BY_TOOLS.test(key)) {
        errors.push(`${name}.${key} is missing`)
      }
      return value
    },
  })
}

/** Makes one member for each name in a table. */
export const each = <Name extends string, Made>(names: object, make: (name: Name) => Made) =>
  Object.fromEntries(Object.keys(names).map((name) => [name, make(name as Name)]))
