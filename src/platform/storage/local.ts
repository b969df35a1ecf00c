/** Parses stored JSON. Other text stays text, and a missing entry is `undefined`. */
function parseStored(text: string | null): unknown {
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))

function entriesOf(storage: () => Storage) {
  return {
    /** An earlier version of the app may have written the value, so a reader must check it. */
    get: (key: string) => parseStored(storage().getItem(key)),
    /** Doesn't throw if the storage is full: the value is only missing at the next launch. */
    set(key: string, value: unknown) {
      try {
        storage().setItem(key, asText(value))
      } catch (error) {
        console.error('storage', key, String(error))
      }
    },
    remove: (key: string) => storage().removeItem(key),
    /** The rest of each key that begins like this. */
    namesAfter: (start: string) =>
      Object.keys(storage()).flatMap((key) => (key.startsWith(start) ? key.slice(start.length) : [])),
  }
}

/** Survives a restart of the app. */
export const local = entriesOf(() => localStorage)

/** Removes all keys but these. */
export function clearLocal(kept: string[]) {
  for (const key of Object.keys(localStorage)) if (!kept.includes(key)) local.remove(key)
}

/** Lasts until the app is closed. */
export const session = entriesOf(() => sessionStorage)

/** The key of a value that belongs to one user, one device or one kind. An empty scope changes nothing. */
export const scoped = (scope: string | number, key: string) => (scope === '' ? key : `${scope}/${key}`)
