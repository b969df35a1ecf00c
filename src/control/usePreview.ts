import { type Controls, PREVIEW_TIME } from '../devices/capabilities/controls'
import { onLeave, useWhileOpen } from '../ui/lifetime'

/** Returns the function that lets a lamp continue what it does now. */
function stateOf({ light, relax, sleepAid }: Controls): () => unknown {
  const isLit = light?.state.lit
  if (sleepAid?.pause && (sleepAid.state.light || sleepAid.state.music)) return sleepAid.pause()
  if (relax?.state.on) return () => relax.set({ on: true })
  return () => isLit && light.set({ lit: true })
}

/** The end of each lamp's last preview. The next one waits for it, to see what the lamp does normally. */
const endings = new WeakMap<Controls, Promise<unknown>>()

/** How often the user has switched something on each lamp. */
const uses = new WeakMap<Controls, number>()
/** Call this when the user wants the lamp to do something else now. Then it doesn't continue what it did before a preview. */
export const noteUse = (controls: Controls) => uses.set(controls, (uses.get(controls) ?? 0) + 1)

/**
 * For screens on which a lamp shows or plays a preview. When the screen closes, the preview ends, and the lamp
 * continues what it did before. Call `rememberState` before each preview.
 */
export function usePreview(controls: Controls, stop: () => Promise<unknown>) {
  const { link } = controls
  const whileOpen = useWhileOpen()
  let restoreState: ReturnType<typeof stateOf> | undefined
  let begun = 0

  const isOn = () => Date.now() - begun < PREVIEW_TIME && controls.isPreviewing?.() !== false

  async function rememberState() {
    await whileOpen(Promise.resolve(endings.get(controls)))
    // After the end of an earlier preview, by the lamp's own key for example, the lamp does what its user wants.
    if (!restoreState || !isOn()) restoreState = stateOf(controls)
    begun = Date.now()
  }

  async function stopPreview(next?: typeof restoreState) {
    const before = uses.get(controls)
    await stop()
    if (link.state === 'connected' && uses.get(controls) === before) await next?.()
  }

  function end() {
    endings.set(controls, stopPreview(isOn() ? restoreState : undefined))
    restoreState = undefined
  }

  // If the preview is over, the lamp stays as it is: hours later its user may sleep, or an alarm may ring.
  onLeave(() => restoreState && isOn() && end())
  return { rememberState, end }
}
