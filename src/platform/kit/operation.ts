import type { Reader } from '../read'
import type { Moment } from '../time/moment'

/** Why an operation of the kit failed. For all devices 0 is success. */
export interface KitFailure {
  code: number
}

/** Options that every operation of the kit takes in its record. */
export interface CallOptions {
  /** Milliseconds. */
  timeout?: number
  _retryTimes?: number
  _retryInterval?: number
}

/** An operation that takes one record and answers once through its `handler`. */
export type Operation<Send, Answer = undefined> = (
  record: Send & CallOptions & { handler: (code: number, answer: Answer) => void },
) => void

/**
 * An operation that can't be undone, such as an update or a reset. `ask` only calls it in the moment of its tap: a
 * phone that was locked after the tap must not do so hours later, while its user sleeps.
 */
export type FinalOperation<Send, Answer = undefined> = Operation<Send & { isInTime: Moment }, Answer>

/** What an operation of a kit object takes, and what it answers: to its handler, or for the motion bed as a promise. */
export type Sent<Api, Name extends keyof Api> = Omit<
  Parameters<Extract<Api[Name], (record: never) => void>>[0],
  'handler'
>
export type AnswerOf<Api, Name extends keyof Api> = Api[Name] extends (record: infer Sent) => infer Promised
  ? Sent extends { handler: (code: number, answer: infer Answer) => void }
    ? Answer
    : Promised extends Promise<{ data: infer Answer }>
      ? Answer
      : never
  : never

type Push<Registration> = Registration extends (listener: (push: infer Reported) => void, ...more: never[]) => number
  ? Reported
  : never
type Received<Api, Name extends keyof Api> = Extract<AnswerOf<Api, Name> | Push<Api[Name]>, object>

/** The readers for the data of a kit object, by the operation that answers it or the registration that pushes it. */
export type Readers<Api> = {
  [Name in keyof Api as Received<Api, Name> extends never ? never : Name]: Reader<Received<Api, Name>>
}

/** An operation whose answer holds data needs a reader. */
export type NeededReader<Api, Name extends keyof Api> = Name extends keyof Readers<Api>
  ? [Pick<Readers<Api>, Name>]
  : []
