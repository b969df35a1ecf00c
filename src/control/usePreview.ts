import type { Controls } from '../devices/capabilities/controls'
import type { SleepAid } from '../devices/capabilities/sleepAid'
import { onLeave, useHere } from '../ui/lifetime'

/** Starts the sleep aid again with the same light and music. The preview may have changed either of them. */
async function resume(sleepAid: SleepAid, { light, music, track, volume }: SleepAid['state']) {
  await sleepAid.begin()
  const { state } = sleepAid
  if (state.light !== light) await sleepAid.set({ light })
  const isSame = state.track === track && state.volume === volume
  if (state.music !== music || (music && !isSame)) await sleepAid.set({ music, track, volume })
}

/** The end of the latest preview, on any screen. The next preview waits for it, to see what the lamp does normally. */
let ending: Promise<unknown> = Promise.resolve()

/**
 * For screens on which a lamp shows or plays a preview. When the screen closes, the preview ends, and the lamp
 * continues what it did before. Call `rememberState` before each preview.
 */
export function usePreview({ link, light, sleepAid }: Controls, stop: () => Promise<unknown>) {
  const here = useHere()
  let restoreState: (() => unknown) | undefined

  async function rememberState() {
    await here(ending)
    const settings = sleepAid?.state
    if (settings?.light || settings?.music) restoreState ??= () => resume(sleepAid as SleepAid, settings)
    else if (light?.state.lit) restoreState ??= () => light.set({ lit: true })
    else restoreState ??= () => undefined
  }

  async function stopPreview(next: () => unknown) {
    // The connection may be lost while the lamp still plays the preview, so connect again to stop it.
    if (!(await link.connect())) return
    await stop()
    await next()
  }

  function end() {
    if (restoreState) ending = stopPreview(restoreState)
    restoreState = undefined
  }

  onLeave(end)
  return { rememberState, end }
}
