import { loading } from './components/loading'
import { useWhileOpen, wait } from './lifetime'
import { goBackByPhone } from './navigation'
import { useBackKey } from './useBackKey'

/** The page closes after this time, in milliseconds. Saving continues. */
const SAVING_TIME = 15_000

/**
 * Leaves a page with the back arrow, the back key, or by code. It does so only once, and not if the user has left
 * already. `save` runs before that. It returns `undefined` when there is nothing to save.
 */
export function useLeave(
  save: () => Promise<unknown> | undefined = () => undefined,
  goOn: () => unknown = goBackByPhone,
) {
  const whileOpen = useWhileOpen()
  let leaving = false

  async function leave() {
    if (leaving) return
    leaving = true
    const saving = save()
    if (saving) {
      loading.open()
      await whileOpen(Promise.race([saving, wait(SAVING_TIME)]))
      loading.close()
    }
    goOn()
  }

  /** Leaves without saving. */
  function leaveBy(go: () => unknown) {
    if (leaving) return
    leaving = true
    go()
  }

  useBackKey(leave)
  return { leave, leaveBy }
}
