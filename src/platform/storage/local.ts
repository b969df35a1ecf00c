/** Stored text as a value; text that is no JSON stays text, and nothing stored gives nothing. */
function parseStored(text: string | null): unknown {
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))

function keep(storage: () => Storage) {
  return {
    /** An earlier version may have written it, or somebody else: a reader makes sense of it. */
    get: (key: string) => parseStored(storage().getItem(key)),
    /** A full storage costs the next launch a value, not this one its work. */
    set(key: string, value: unknown) {
      try {
        storage().setItem(key, asText(value))
      } catch (error) {
        console.error('storage', key, String(error))
      }
    },
    remove: (key: string) => storage().removeItem(key),
  }
}

/** Survives a restart of the app. */
export const local = keep(() => localStorage)

/** Leaves only these keys. */
export function clearLocal(kept: string[]) {
  for (const key of Object.keys(localStorage)) if (!kept.includes(key)) local.remove(key)
}

/** Lasts until the app is closed. */
export const session = keep(() => sessionStorage)

/** The key of a value that belongs to one user, one device or one kind. Without a scope the key stands alone. */
export const scoped = (scope: string | number, key: string) => (scope === '' ? key : `${scope}/${key}`)
