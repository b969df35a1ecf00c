/**
 * What is kept when the app or the phone restarts: plain data only, since it is stored in the browser's database. Each
 * part of the world has its own member, and creates it when it is missing.
 */
export interface Memory {
  [part: string]: unknown
}

/** One part of the memory. `first` creates it in a new world. */
export function remember<T extends object>(memory: Memory, part: string, first: () => T): T {
  memory[part] ??= first()
  return memory[part] as T
}
