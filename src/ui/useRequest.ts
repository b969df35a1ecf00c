import { ref } from 'vue'
import { t } from '../i18n'
import type { Reply } from '../platform/server/client'
import { useLoadingLayer } from './components/loading'
import { toast } from './components/toast'

type Refusal = Extract<Reply<unknown>, { ok: false }>

/** The server's message. Without one the user reads that there is no network. */
const defaultMessage = ({ serverMessage }: Refusal) => serverMessage ?? t('login_fail')

/** The server's message, or the phone's for a request that hasn't reached the server. */
export const anyMessage = ({ message }: Refusal) => message

/**
 * Sends a request with the loading layer above the page. After a refusal the user reads the reason. If the user leaves
 * the page, the promise never settles.
 */
export function useRequest() {
  const busy = ref(false)
  const covered = useLoadingLayer()

  async function request<T>(question: Promise<Reply<T>>, words: (refusal: Refusal) => string = defaultMessage) {
    busy.value = true
    const answer = await covered(question)
    busy.value = false
    if (!answer.ok) toast(words(answer))
    return answer
  }

  return { busy, request }
}
