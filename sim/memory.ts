/**
 * What outlives a restart of the app and of the phone: plain data only, so that it can be kept in the browser's
 * database. Each part of the world holds its own member and fills it when it is missing.
 */
export interface Memory {
  [part: string]: unknown
}

/** A part of the memory, made by `first` when the world is new. */
export function remember<T extends object>(memory: Memory, part: string, first: () => T): T {
  memory[part] ??= first()
  return memory[part] as T
}
