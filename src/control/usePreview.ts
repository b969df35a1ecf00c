import type { Controls } from '../devices/families/controls'
import type { SleepAid } from '../devices/families/sleepAid'
import { onLeave } from '../ui/lifetime'

/** What was only tried may have taken the place of its light or of its music. */
async function resume(sleepAid: SleepAid, { light, music, track, volume }: SleepAid['now']) {
  await sleepAid.begin()
  const { now } = sleepAid
  if (now.light !== light) await sleepAid.set({ light })
  const isSame = now.track === track && now.volume === volume
  if (now.music !== music || (music && !isSame)) await sleepAid.set({ music, track, volume })
}

/**
 * For what a lamp only shows or plays to its user for a while. However the screen is left, that ends, and the lamp goes on
 * with what it did before.
 */
export function usePreview({ link, light, sleepAid }: Controls, stop: () => Promise<unknown>) {
  let goOn: (() => unknown) | undefined

  function note() {
    const evening = sleepAid?.now
    if (evening?.light || evening?.music) goOn ??= () => resume(sleepAid as SleepAid, evening)
    else if (light?.now.lit) goOn ??= () => light.set({ lit: true })
    else goOn ??= () => undefined
  }

  async function end() {
    const next = goOn
    goOn = undefined
    // A lamp that was lost meanwhile may still ring.
    if (!next || !(await link.connect())) return
    await stop()
    next()
  }

  onLeave(end)
  return { note, end }
}
