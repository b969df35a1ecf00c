import type { Controls } from '../devices/families/controls'
import { onLeave } from '../ui/lifetime'

/**
 * For what a lamp only shows or plays to its user for a while. However the screen is left, that ends, and the lamp goes on
 * with what it did before.
 */
export function usePreview({ link, light, sleepAid }: Controls, stop: () => Promise<unknown>) {
  let goOn: (() => unknown) | undefined

  function note() {
    const { light: shines, music } = sleepAid?.now ?? {}
    if (shines || music) goOn ??= () => sleepAid?.begin()
    else if (light?.now.lit) goOn ??= () => light.set({ lit: true })
    else goOn ??= () => undefined
  }

  async function end() {
    const next = goOn
    goOn = undefined
    if (!next || link.state !== 'connected') return
    await stop()
    next()
  }

  onLeave(end)
  return { note, end }
}
