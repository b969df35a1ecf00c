import { computed, reactive, ref } from 'vue'
import { type TextKey, t } from '../../i18n'
import { getTypeWithUserAccount } from '../../people/accountName'
import { phone } from '../../platform/bridge/phone'
import type { Failure, Result } from '../../platform/result'
import { api, type RequestOptions } from '../../platform/server/client'
import { type Signature, signCode } from '../../platform/server/signature'
import { useAttempt } from './useAttempt'
import { useCountdown } from './useCountdown'

/** Seconds until the next code can be requested. */
const PAUSE = 60

/** No code was sent: timeout, no network. */
const NOTHING_SENT = [-2, -4]
/** Too many requests, the name is taken. */
const REFUSED = [2009, 2030]

/** The timeout of each request, in seconds. */
const TIMEOUT = 15

interface CodeSender {
  /** The request that sends the code. */
  send: typeof api.sendResetCode
  /** The options of the requests, which decide whose login they use. */
  options?: () => RequestOptions
  /** The text of the button after a failure. */
  retryText?: 'get_check_code' | 'checkout_retry'
  /** Error codes of the server after which the user can try again at once. */
  retryCodes?: number[]
}

/** Each request needs a new server code, signed by this phone. */
async function identify(options: RequestOptions): Promise<Result<{ IMEI: string; signature: Signature }, Failure>> {
  const given = await api.serverCode(undefined, { ...options, timeout: TIMEOUT })
  if (!given.ok) return given
  const signature = await signCode(given.data.servercode)
  if (!signature.ok) return signature
  const id = await phone.askWithin(TIMEOUT * 1000, 'other/getUUID', {})
  if (!id.ok) return id
  return { ok: true, data: { IMEI: id.data.UUID, signature: signature.data } }
}

/** The button that requests a verification code, with a countdown until the next one. */
export function useCodeRequest({
  send,
  options = () => ({}),
  retryText = 'get_check_code',
  retryCodes = REFUSED,
}: CodeSender) {
  const offer = ref<TextKey>('get_check_code')
  const countdown = useCountdown(() => {
    offer.value = 'checkout_retry'
  })
  const { seconds } = countdown
  const { busy, run } = useAttempt()

  function giveUp({ message }: Failure) {
    countdown.stop()
    offer.value = retryText
    return message
  }

  /** Returns the message for the user. */
  async function sendCode(username: string): Promise<string> {
    seconds.value = PAUSE
    const identity = await identify(options())
    if (!identity.ok) return giveUp(identity)
    countdown.start(PAUSE)
    const { IMEI, signature } = identity.data
    const sent = await send({ username, IMEI, type: getTypeWithUserAccount(username) }, { ...options(), signature })
    if (sent.ok) return t('account.code.try')
    return [...NOTHING_SENT, ...retryCodes].includes(sent.status) ? giveUp(sent) : sent.message
  }

  /** Requests a code. `check` runs before that, and returns a message if the account can't be used. */
  async function ask(username: string, check?: () => Promise<string | undefined>) {
    if (seconds.value) return
    await run(async () => (await check?.()) ?? (await sendCode(username)))
  }

  return reactive({
    /** The text of the button. */
    text: computed(() => (seconds.value ? `-${seconds.value}S` : t(offer.value))),
    isWaiting: computed(() => busy.value || seconds.value > 0),
    ask,
  })
}
