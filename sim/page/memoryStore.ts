import type { Memory } from '../memory'

const NAME = 'simulated world'

const done = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** Keeps the world's memory in a database, apart from the app's own storage, so that it survives a reload. */
export async function openMemory() {
  const opening = indexedDB.open(NAME)
  opening.onupgradeneeded = () => opening.result.createObjectStore(NAME)
  const database = await done(opening)
  const store = () => database.transaction(NAME, 'readwrite').objectStore(NAME)
  const memory = ((await done(store().get(NAME))) ?? {}) as Memory
  let kept = ''
  async function keep() {
    const now = JSON.stringify(memory)
    if (now === kept) return
    kept = now
    await done(store().put(memory, NAME))
  }
  // Store it regularly: a page that closes has no time left for that.
  setInterval(keep, 1000)
  return { memory, keep }
}
