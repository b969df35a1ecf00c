import type { Answered, Posts, Sent, Topic } from '../../src/platform/bridge/topics'
import type { Phone } from './phone'

// biome-ignore lint/suspicious/noConfusingVoidType: whoever answers without data returns nothing
type Given<Reply> = null extends Reply ? void : Reply | Promise<Reply>

type Answers = { [T in Topic]: (data: Sent<T>, phone: Phone) => Given<Answered<T>> }
type Receipts = { [T in keyof Posts]: (data: Posts[T], phone: Phone) => void }

/** Some topics of the phone; together they must be all that the page may ask. */
export type Some = Partial<Answers & Receipts>
