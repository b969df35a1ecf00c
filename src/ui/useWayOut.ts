import { loading } from './components/loading'
import { useHere, wait } from './lifetime'
import { goBackByPhone } from './navigation'
import { useBackKey } from './useBackKey'

/** Nobody is held longer than this. What is saved later still counts. */
const PATIENCE = 15_000

/**
 * The way out of a page: by arrow, by the back key, or because its work is done. It leaves once, and moves nobody who has
 * gone already. `save` runs before that, and answers nothing when there is nothing to wait for.
 */
export function useWayOut(
  save: () => Promise<unknown> | undefined = () => undefined,
  goOn: () => unknown = goBackByPhone,
) {
  const here = useHere()
  let leaving = false

  async function leave() {
    if (leaving) return
    leaving = true
    const saving = save()
    if (saving) {
      loading.open()
      await here(Promise.race([saving, wait(PATIENCE)]))
      loading.close()
    }
    goOn()
  }

  /** Leaves without saving. */
  function leaveBy(way: () => unknown) {
    if (leaving) return
    leaving = true
    way()
  }

  useBackKey(leave)
  return { leave, leaveBy }
}
