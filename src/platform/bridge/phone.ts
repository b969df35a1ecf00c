import { t } from '../../i18n'
import { safeText } from '../log/secrets'
import { noData, type Reader } from '../read'
import type { Failure, Result } from '../result'
import { type BridgeMessage, decode, sendToNative } from './frames'
import { dispatch, hasListeners, listen } from './hub'
import { nextMessageId, releaseMessageId } from './messageIds'
import {
  type Answered,
  type Messages,
  type Notices,
  notices,
  type Posts,
  requests,
  type Sent,
  type Topic,
} from './topics'

type Send<T> = undefined extends T ? [data?: T] : [data: T]

const BROKEN = -1
const TIMED_OUT = -2
const FAILED = -3
const SWITCHED_OFF = -4

/** The message for the user when the phone refuses a request. */
function failureText(status: number, topic: string): string {
  const network = topic.includes('network')
  const bluetooth = topic.includes('ble')
  if (status === SWITCHED_OFF && network) return t('login_fail')
  if (status === SWITCHED_OFF && bluetooth) return t('open_ble_remind')
  if (status === TIMED_OUT && bluetooth && !network) return t('device_connect_fail')
  if (status === BROKEN && bluetooth) return t('ble_connect_disconnect')
  return t(status === TIMED_OUT ? 'requst_timeout' : 'actionIs_fail')
}

/**
 * Not logged: log lines themselves, the contents of the secure store, signatures, and firmware files, which would fill
 * the log.
 */
const isLogged = (topic: string) =>
  !/data\/log|secure\/|data\/verify\/|response\/device\/downloadUpgradePacket/.test(topic)

/** Requests to the server are logged with their path, by the code that sends them. */
const isToServer = (topic: string) => /network\/(data|updateFile|uploadLog)/.test(topic)

/** Others may still listen to the same topic. */
const unsubscribe = (topic: string) => hasListeners(topic) || sendToNative('unsubscribe', { topic })

function publish(topic: string, msgID: string, data?: unknown) {
  if (isLogged(topic)) console.log('jsBridge', 'topic:', safeText(data), topic, msgID)
  sendToNative('publish', { topic, msgID, data })
}

/** A success without its data counts as a failure. */
function readAnswer<T>({ topic, status, data }: BridgeMessage, read: Reader<T>): Result<T, Failure> {
  const found = status ? undefined : read(data)
  if (found !== undefined) return { ok: true, data: found }
  const reason = status || FAILED
  if (!isToServer(topic)) console.warn('jsBridge', 'subTopic:', topic, reason)
  return { ok: false, status: reason, message: failureText(reason, topic) }
}

/**
 * Sends a request and waits for its answer. The phone itself ends requests that take too long. `within`, in
 * milliseconds, is for requests that some phone apps don't know and never answer.
 */
function exchange<T>(
  question: string,
  reply: string,
  data: unknown,
  read: Reader<T>,
  within?: number,
): Promise<Result<T, Failure>> {
  return new Promise((resolve) => {
    const msgID = nextMessageId()
    let timer: ReturnType<typeof setTimeout> | undefined
    const settle = (answer: BridgeMessage) => {
      clearTimeout(timer)
      releaseMessageId(msgID)
      resolve(readAnswer(answer, read))
      stop()
    }
    const stop = listen(reply, (answer) => {
      if (answer.msgID === msgID) settle(answer)
    })
    if (within) {
      timer = setTimeout(() => {
        settle({ topic: reply, status: TIMED_OUT })
        // A late answer may still come. After an answer nothing more comes, so then the subscription may stay.
        unsubscribe(reply)
      }, within)
    }
    sendToNative('subscribe', { topic: reply })
    publish(question, msgID, data)
  })
}

function ask<T extends Topic>(topic: T, data: Sent<T> | undefined, within?: number) {
  const read = requests[topic].read as Reader<Answered<T>>
  return exchange(`request/${topic}`, `response/${topic}`, data, read, within)
}

/** All that the page and the phone tell each other. */
export const phone = {
  ask: <T extends Topic>(topic: T, ...[data]: Send<Sent<T>>) => ask(topic, data),
  askWithin: <T extends Topic>(milliseconds: number, topic: T, ...[data]: Send<Sent<T>>) =>
    ask(topic, data, milliseconds),

  post<T extends keyof Posts>(topic: T, data: Posts[T]) {
    return exchange(`post/${topic}`, `ack/${topic}`, data, noData)
  },

  tell<T extends keyof Messages>(topic: T, ...[data]: Send<Messages[T]>) {
    const msgID = nextMessageId()
    releaseMessageId(msgID)
    publish(`request/${topic}`, msgID, data)
  },

  /** Ignores notices without their data. Returns the function that unsubscribes. */
  on<T extends keyof Notices>(notice: T, listener: (data: Notices[T]) => void): () => void {
    const topic = `post/${notice}`
    sendToNative('subscribe', { topic })
    const read = notices[notice] as Reader<Notices[T]>
    const stop = listen(topic, ({ data }) => {
      const reported = read(data)
      if (reported !== undefined) listener(reported)
    })
    return () => {
      stop()
      unsubscribe(topic)
    }
  },
}

const foregroundListeners = new Set<(foreground: boolean) => void>()

/** Calls `listener` when the app leaves the foreground or comes back. Returns the function that unsubscribes. */
export function onForegroundChange(listener: (foreground: boolean) => void): () => void {
  foregroundListeners.add(listener)
  return () => foregroundListeners.delete(listener)
}

const tellForeground = (foreground: boolean) => {
  for (const listener of foregroundListeners) listener(foreground)
}

/** The functions that the phone calls on the page. */
Object.assign(window, {
  dataReceived(frame: unknown) {
    const message = decode(frame)
    if (!message) return console.warn('jsBridge', 'dataReceived', 'unreadable')
    if (isLogged(message.topic)) console.log('jsBridge', 'dataReceived', safeText(message))
    dispatch(message)
  },
  onBackground: () => tellForeground(false),
  onForeground: () => tellForeground(true),
})
