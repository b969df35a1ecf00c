const pending = new Set<string>()
let counter = 0

/** The last eight digits of the time and a counter digit: the phone expects nine characters. */
function createMsgId() {
  const id = `${Date.now()}${counter}`.slice(5)
  counter = (counter + 1) % 10
  return id
}

const following = (id: string) => String((Number(id) + 1) % 1e9).padStart(9, '0')

/** Differs from the ids of all open requests, even if many are sent within one millisecond. */
export function nextMessageId(): string {
  let id = createMsgId()
  while (pending.has(id)) id = following(id)
  pending.add(id)
  return id
}

export const releaseMessageId = (id: string) => pending.delete(id)
