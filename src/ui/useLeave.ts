import { useLoadingLayer } from './components/loading'
import { onLeave, wait } from './lifetime'
import { goBackByPhone } from './navigation'
import { useBackKey } from './useBackKey'

/** The page closes after this time, in milliseconds. Saving continues. */
const SAVING_TIME = 15_000
/** After this time the user can go back without waiting any longer, in milliseconds. */
const PATIENCE = 3000

/**
 * Leaves a page with the back arrow, the back key, or by code. It does so only once, and not if the user has left
 * already. `save` runs before that. It returns `undefined` when there is nothing to save, and resolves with `false` if
 * the user has to stay. Then it also tells the reason.
 */
export function useLeave(
  save: () => Promise<unknown> | undefined = () => undefined,
  goOn: () => unknown = goBackByPhone,
) {
  const covered = useLoadingLayer()
  let leaving = false
  let stopWaiting = () => {}
  onLeave(() => {
    leaving = true
  })

  /** Ends when the user goes back again. A double tap doesn't count. */
  async function waitForUser() {
    await wait(PATIENCE)
    await new Promise<void>((resolve) => {
      stopWaiting = resolve
    })
  }

  async function leaveAfter(work: () => Promise<unknown> | undefined) {
    if (leaving) return stopWaiting()
    leaving = true
    const working = work()
    const end = working && Promise.race([working, wait(SAVING_TIME), waitForUser()])
    if (end && (await covered(end)) === false) leaving = false
    else goOn()
  }

  /** Leaves without saving. */
  function leaveBy(go: () => unknown) {
    if (leaving) return
    leaving = true
    go()
  }

  const leave = () => leaveAfter(save)
  useBackKey(leave)
  return { leave, leaveAfter, leaveBy }
}
