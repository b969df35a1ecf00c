import { t } from '../../i18n'
import { safeText } from '../log/secrets'
import type { Failure, Result } from '../result'
import { type BridgeEnvelope, type BridgeMessage, decode, sendToNative } from './frames'
import { dispatch, listen } from './hub'
import { nextMessageId, releaseMessageId } from './messageIds'
import type { Messages, Notices, Posts, Requests } from './topics'

type Send<T> = undefined extends T ? [data?: T] : [data: T]

const BROKEN = -1
const TIMED_OUT = -2
const SWITCHED_OFF = -4

/** What the user reads when the phone could not do what was asked. */
function failureText(status: number, topic: string): string {
  const network = topic.includes('network')
  const bluetooth = topic.includes('ble')
  if (status === SWITCHED_OFF && network) return t('login_fail')
  if (status === SWITCHED_OFF && bluetooth) return t('open_ble_remind')
  if (status === TIMED_OUT && bluetooth && !network) return t('device_connect_fail')
  if (status === BROKEN && bluetooth) return t('ble_connect_disconnect')
  return t(status === TIMED_OUT ? 'requst_timeout' : 'actionIs_fail')
}

/** Log lines are not logged again, and what the secure store holds is nobody's business. */
const isLogged = (topic: string) => !/data\/log|secure\//.test(topic)

function publish(topic: string, msgID: string, data?: unknown) {
  if (isLogged(topic)) console.log('jsBridge', 'topic:', safeText(data), topic, msgID)
  sendToNative('publish', { topic, msgID, data })
}

function readAnswer<T>(answer: BridgeMessage): Result<T, Failure> {
  const status = answer.status ?? 0
  if (status === 0) return { ok: true, data: answer.data as T }
  console.warn('jsBridge', 'subTopic:', answer.topic, status)
  return { ok: false, status, message: failureText(status, answer.topic) }
}

/** One question, one answer. The phone ends what takes too long; `within` is for a phone that may not know the question. */
function exchange<T>(question: string, reply: string, data: unknown, within?: number): Promise<Result<T, Failure>> {
  return new Promise((resolve) => {
    const msgID = nextMessageId()
    let timer: ReturnType<typeof setTimeout> | undefined
    const settle = (answer: BridgeMessage) => {
      clearTimeout(timer)
      releaseMessageId(msgID)
      resolve(readAnswer(answer))
      return stop()
    }
    const stop = listen(reply, (answer) => {
      // The phone may send the id back as a number.
      if (String(answer.msgID) === msgID) settle(answer)
    })
    if (within) {
      timer = setTimeout(() => {
        if (settle({ topic: reply, status: TIMED_OUT })) sendToNative('unsubscribe', { topic: reply })
      }, within)
    }
    sendToNative('subscribe', { topic: reply })
    publish(question, msgID, data)
  })
}

/** Everything that the page asks of the phone, or hears from it. */
export const phone = {
  ask<T extends keyof Requests>(topic: T, ...[data]: Send<Requests[T]['send']>) {
    return exchange<Requests[T]['answer']>(`request/${topic}`, `response/${topic}`, data)
  },

  askWithin<T extends keyof Requests>(milliseconds: number, topic: T, ...[data]: Send<Requests[T]['send']>) {
    return exchange<Requests[T]['answer']>(`request/${topic}`, `response/${topic}`, data, milliseconds)
  },

  post<T extends keyof Posts>(topic: T, data: Posts[T]) {
    return exchange<undefined>(`post/${topic}`, `ack/${topic}`, data)
  },

  tell<T extends keyof Messages>(topic: T, ...[data]: Send<Messages[T]>) {
    const msgID = nextMessageId()
    releaseMessageId(msgID)
    publish(`request/${topic}`, msgID, data)
  },

  /** Answers the undo. */
  on<T extends keyof Notices>(notice: T, hear: (data: Notices[T]) => void): () => void {
    const topic = `post/${notice}`
    sendToNative('subscribe', { topic })
    const stop = listen(topic, (message) => hear(message.data as Notices[T]))
    return () => {
      if (stop()) sendToNative('unsubscribe', { topic })
    }
  },
}

const foregroundListeners = new Set<(foreground: boolean) => void>()

/** Hears the app leave the foreground and come back. Answers the undo. */
export function onForegroundChange(hear: (foreground: boolean) => void): () => void {
  foregroundListeners.add(hear)
  return () => foregroundListeners.delete(hear)
}

const tellForeground = (foreground: boolean) => {
  for (const hear of foregroundListeners) hear(foreground)
}

/** The functions that the phone calls on the page. */
Object.assign(window, {
  dataReceived(frame: string | BridgeEnvelope) {
    const envelope = decode(frame)
    if (isLogged(envelope.payload.topic)) console.log('jsBridge', 'dataReceived', safeText(envelope))
    dispatch(envelope.payload)
  },
  onBackground: () => tellForeground(false),
  onForeground: () => tellForeground(true),
})
