import { ref } from 'vue'
import { t } from '../i18n'
import type { Reply } from '../platform/server/client'
import { loading } from './components/loading'
import { toast } from './components/toast'
import { useHere } from './lifetime'

type Refusal = Extract<Reply<unknown>, { ok: false }>

/** The server's words, where it gave any. */
const usualWords = ({ said }: Refusal) => said ?? t('login_fail')

/** Also what the phone says of a request that never reached the server. */
export const inFull = ({ message }: Refusal) => message

/**
 * Asks the server under the overlay. The user reads why it refused. Who has left the page meanwhile hears nothing: there
 * the answer never arrives.
 */
export function useRequest() {
  const busy = ref(false)
  const here = useHere()

  async function request<T>(question: Promise<Reply<T>>, words: (refusal: Refusal) => string = usualWords) {
    busy.value = true
    loading.open()
    const answer = await here(question)
    loading.close()
    busy.value = false
    if (!answer.ok) toast(words(answer))
    return answer
  }

  return { busy, request }
}
