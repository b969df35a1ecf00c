import { computed, reactive, ref } from 'vue'
import { t } from '../../i18n'
import { getTypeWithUserAccount } from '../../people/accountName'
import { phone } from '../../platform/bridge/phone'
import type { Failure, Result } from '../../platform/result'
import { api, type RequestOptions } from '../../platform/server/client'
import { type Signature, signCode } from '../../platform/server/signature'
import { useAttempt } from './useAttempt'
import { useCountdown } from './useCountdown'

/** Seconds until the next code may be asked for. */
const PAUSE = 60

/** No code is on its way: no answer, no network. */
const NOTHING_SENT = [-2, -4]
/** Asked too often, the name is taken. */
const REFUSED = [2009, 2030]

/** Seconds for each step on the way to a code. */
const PATIENCE = 15

interface CodeSender {
  /** The server's operation that sends the code. */
  send: typeof api.sendResetCode
  /** For whom the code is. */
  options?: () => RequestOptions
  /** What the button offers after an attempt that brought no code. */
  retryText?: 'get_check_code' | 'checkout_retry'
  /** The server's refusals after which the user needn't wait for the next try. */
  freeing?: number[]
}

/** What a code request has to show: a code that the server gave out just before, signed by this phone. */
async function identify(options: RequestOptions): Promise<Result<{ IMEI: string; signature: Signature }, Failure>> {
  const given = await api.serverCode(undefined, { ...options, timeout: PATIENCE })
  if (!given.ok) return given
  const signature = await signCode(given.data.servercode)
  if (!signature.ok) return signature
  const id = await phone.askWithin(PATIENCE * 1000, 'other/getUUID', {})
  if (!id.ok) return id
  return { ok: true, data: { IMEI: id.data.UUID, signature: signature.data } }
}

/** The button that has a code sent to an account, and counts the seconds until it may do so again. */
export function useCodeRequest({
  send,
  options = () => ({}),
  retryText = 'get_check_code',
  freeing = REFUSED,
}: CodeSender) {
  const offer = ref('get_check_code')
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

  /** Answers what the user reads about it. */
  async function sendCode(username: string): Promise<string> {
    seconds.value = PAUSE
    const identity = await identify(options())
    if (!identity.ok) return giveUp(identity)
    countdown.start(PAUSE)
    const { IMEI, signature } = identity.data
    const sent = await send({ username, IMEI, type: getTypeWithUserAccount(username) }, { ...options(), signature })
    if (sent.ok) return t('account.code.try')
    return [...NOTHING_SENT, ...freeing].includes(sent.status) ? giveUp(sent) : sent.message
  }

  /** `check` tells what speaks against the account before anything is sent. */
  async function ask(username: string, check?: () => Promise<string | undefined>) {
    if (seconds.value) return
    await run(async () => (await check?.()) ?? (await sendCode(username)))
  }

  return reactive({
    /** What the button says. */
    text: computed(() => (seconds.value ? `-${seconds.value}S` : t(offer.value))),
    isWaiting: computed(() => busy.value || seconds.value > 0),
    ask,
  })
}
