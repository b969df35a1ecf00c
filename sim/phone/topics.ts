import type { Answered, Posts, Sent, Topic } from '../../src/platform/bridge/topics'
import type { Phone } from './phone'

// biome-ignore lint/suspicious/noConfusingVoidType: an answer without data returns nothing
type Given<Reply> = null extends Reply ? void : Reply | Promise<Reply>

type Answers = { [T in Topic]: (data: Sent<T>, phone: Phone) => Given<Answered<T>> }
type Receipts = { [T in keyof Posts]: (data: Posts[T], phone: Phone) => void }

/** The answers to some topics. `answers.ts` joins them, and they must cover all topics. */
export type SomeAnswers = Partial<Answers & Receipts>
