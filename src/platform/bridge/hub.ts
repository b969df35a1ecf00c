import type { BridgeMessage } from './frames'

type Handler = (message: BridgeMessage) => void

const handlers = new Map<string, Handler[]>()

/** Messages that arrive before the first call of `listen`. That call delivers them, and drops those of other topics. */
let early: BridgeMessage[] | undefined = []

export function dispatch(message: BridgeMessage) {
  if (early) early.push(message)
  // A handler may remove itself while the others are still being called.
  else for (const handler of [...(handlers.get(message.topic) ?? [])]) handler(message)
}

/** Returns the function that removes the handler. That one returns whether it was the last of its topic. */
export function listen(topic: string, handler: Handler): () => boolean {
  handlers.set(topic, [...(handlers.get(topic) ?? []), handler])
  const waiting = early
  early = undefined
  waiting?.forEach(dispatch)
  return () => {
    const others = (handlers.get(topic) ?? []).filter((other) => other !== handler)
    if (others.length) handlers.set(topic, others)
    else handlers.delete(topic)
    return others.length === 0
  }
}
