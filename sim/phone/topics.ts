import type { Posts, Requests } from '../../src/platform/bridge/topics'
import type { Phone } from './phone'

// biome-ignore lint/suspicious/noConfusingVoidType: whoever answers without data returns nothing
type Given<Reply> = undefined extends Reply ? void : Reply | Promise<Reply>

type Answer<Table, T extends keyof Table> = Table[T] extends { send: infer Send; answer: infer Reply }
  ? (data: Send, phone: Phone) => Given<Reply>
  : (data: Table[T], phone: Phone) => void

/** Some topics of the phone; together they must be all that the page may ask. */
export type Some = { [T in keyof (Requests & Posts)]?: Answer<Requests & Posts, T> }
