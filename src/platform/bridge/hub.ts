import type { BridgeMessage } from './frames'

type Handler = (message: BridgeMessage) => void

const handlers = new Map<string, Handler[]>()

/** Messages that came before the page listened to any. Its first listener gets those of its topic. */
const early: BridgeMessage[] = []
let isListening = false

export function dispatch(message: BridgeMessage) {
  if (!isListening) early.push(message)
  // A handler may remove itself while the others are still being called.
  else for (const handler of [...(handlers.get(message.topic) ?? [])]) handler(message)
}

/** Returns the function that removes the handler. */
export function listen(topic: string, handler: Handler): () => void {
  handlers.set(topic, [...(handlers.get(topic) ?? []), handler])
  isListening = true
  early.splice(0).forEach(dispatch)
  return () => {
    const others = (handlers.get(topic) ?? []).filter((other) => other !== handler)
    if (others.length) handlers.set(topic, others)
    else handlers.delete(topic)
  }
}

export const hasListeners = (topic: string) => handlers.has(topic)
