import { originOf } from '../log/secrets'
import { anything, noData, number, type Reader, record } from '../read'
import { done, type Result } from '../result'
import type { Moment } from '../time/moment'
import { kit } from './kit'
import type { AnswerOf, CallOptions, KitFailure, NeededReader, Sent } from './operation'

const refusal = record({}, { code: number })
const promisedAnswer = record({}, { code: number, err: anything, data: anything })

/** The kind of device that an object of the kit serves at the moment. Only the log needs it. */
export const kindServedBy = new WeakMap<object, number>()

type Answer<T> = (code: number, data?: T) => void

/**
 * Calls the kit, and waits until `call` gets a code and the data. A call that throws, or that returns a rejected
 * promise, is refused. Each refusal is one line in the log: `what` was asked, without any of the data that was sent.
 */
export function exchange<T = undefined>(
  what: string,
  call: (answer: Answer<T>) => unknown,
): Promise<Result<T, KitFailure>> {
  let error = ''
  const answered = new Promise<Result<T, KitFailure>>((resolve) => {
    const answer: Answer<T> = (code, data) => resolve(code === 0 ? done(data as T) : { ok: false, code })
    const begin = async () => call(answer)
    begin().catch((reason) => {
      error = ` ${originOf(reason)}`
      answer(kit().BLE_RET.status.fail)
    })
  })
  answered.then((given) => given.ok || console.warn('kit', `${what} refused: ${given.code}${error}`))
  return answered
}

/**
 * The motion bed returns a promise of its answer, with or without a code. Other kit objects may return promises, too,
 * but without an answer. `err` tells of a failure, perhaps with a code of its own.
 */
function passPromised(handler: (code: number, answer?: unknown) => void, given: unknown) {
  const isAnswer = Object(given) === given && ['code', 'err', 'data'].some((name) => name in (given as object))
  if (!isAnswer) return
  const { code = 0, err, data } = promisedAnswer(given) ?? {}
  const failure = err ? refusal(err)?.code || kit().BLE_RET.status.fail : 0
  handler(code || failure, data)
}

/** Calls an operation of the kit once. Returns what the kit passes to the operation's handler. */
function call<Api, Answer>(
  api: Api,
  name: keyof Api,
  record: object,
  read: Reader<Answer>,
  isInTime: Moment = () => true,
): Promise<Result<Answer, KitFailure>> {
  return exchange(`${String(name)}, kind ${kindServedBy.get(api as object)},`, async (tell) => {
    const handler = (code: number, answer?: unknown) => {
      const data = code === 0 ? read(answer) : undefined
      if (data !== undefined) tell(0, data)
      else tell(code || kit().BLE_RET.status.fail)
    }
    const operation = api[name] as ((this: Api, record: object) => unknown) | undefined
    if (!operation || !isInTime()) return handler(kit().BLE_RET.status.fail)
    passPromised(handler, await operation.call(api, { ...record, handler }))
  })
}

/** Repeats a request that can't be undone, as often as the kit would, but only in the moment of its tap. */
async function repeat<Answer>(
  ask: () => Promise<Result<Answer, KitFailure>>,
  isInTime: Moment,
  { _retryTimes = 0, _retryInterval = 500 }: CallOptions,
): Promise<Result<Answer, KitFailure>> {
  for (let repeats = 0; ; repeats++) {
    const answer = await ask()
    if (answer.ok || repeats === _retryTimes || !isInTime()) return answer
    await new Promise((resolve) => setTimeout(resolve, _retryInterval))
  }
}

/** Asks for an operation of the kit. One that can't be undone is refused when the moment of its tap is over. */
export function ask<Api, Name extends keyof Api>(
  api: Api,
  name: Name,
  record: Sent<Api, Name>,
  ...[readers]: NeededReader<Api, Name>
): Promise<Result<AnswerOf<Api, Name>, KitFailure>> {
  const read = (readers?.[name as never] ?? noData) as Reader<AnswerOf<Api, Name>>
  const { isInTime, ...sent } = record as CallOptions & { isInTime?: Moment }
  // The kit itself repeats a request that fails, also hours later, when a locked phone is unlocked.
  if (!isInTime) return call(api, name, sent, read)
  const { _retryTimes, _retryInterval, ...once } = sent
  return repeat(() => call(api, name, once, read, isInTime), isInTime, { _retryTimes, _retryInterval })
}
