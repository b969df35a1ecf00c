import type { Controls } from '../devices/capabilities/controls'
import type { SleepAid } from '../devices/capabilities/sleepAid'
import { onLeave, useHere } from '../ui/lifetime'

/** What was only tried may have taken the place of its light or of its music. */
async function resume(sleepAid: SleepAid, { light, music, track, volume }: SleepAid['now']) {
  await sleepAid.begin()
  const { now } = sleepAid
  if (now.light !== light) await sleepAid.set({ light })
  const isSame = now.track === track && now.volume === volume
  if (now.music !== music || (music && !isSame)) await sleepAid.set({ music, track, volume })
}

/** The last one, on whatever screen: until it has ended a lamp doesn't do again what it did before. */
let ending: Promise<unknown> = Promise.resolve()

/**
 * For what a lamp only shows or plays to its user for a while. However the screen is left, that ends, and the lamp goes on
 * with what it did before.
 */
export function usePreview({ link, light, sleepAid }: Controls, stop: () => Promise<unknown>) {
  const here = useHere()
  let goOn: (() => unknown) | undefined

  async function note() {
    await here(ending)
    const evening = sleepAid?.now
    if (evening?.light || evening?.music) goOn ??= () => resume(sleepAid as SleepAid, evening)
    else if (light?.now.lit) goOn ??= () => light.set({ lit: true })
    else goOn ??= () => undefined
  }

  async function giveBack(next: () => unknown) {
    // A lamp that was lost meanwhile may still ring.
    if (!(await link.connect())) return
    await stop()
    await next()
  }

  function end() {
    if (goOn) ending = giveBack(goOn)
    goOn = undefined
  }

  onLeave(end)
  return { note, end }
}
