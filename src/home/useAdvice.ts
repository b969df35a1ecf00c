/*
 * Gives the advice in the root store, and asks the server only while `homeData` is empty.
 */
import { computed } from 'vue'
import { api } from '../platform/server/client'
import { useRoot } from '../store/root'
import { useWhileOpen } from '../ui/lifetime'

const ADVICE = 4

/** The server's advice for better sleep, loaded once a login. */
export function useAdvice() {
  const store = useRoot()
  if (!store.homeData) {
    useWhileOpen()(api.getHomeData()).then((answer) => {
      if (!answer.ok) return
      // The last match wins. Without one `homeData` is still set, so nothing is asked again.
      const [item] = answer.data.filter(({ type }) => type === ADVICE).slice(-1)
      store.homeData = { advice: item?.data }
    })
  }
  return computed(() => store.homeData?.advice)
}
