import { useRoute } from 'vue-router'
import type { Controls } from '../devices/capabilities/controls'
import { beginMoment } from '../platform/time/moment'
import { useWhileOpen } from '../ui/lifetime'
import { onScreenChange } from '../ui/navigation'

/** Returns the function that lets a device continue what it does now. */
function stateOf({ light, relax, sleepAid }: Controls): () => unknown {
  const isLit = light?.state.lit
  if (sleepAid?.pause && (sleepAid.state.light || sleepAid.state.music)) return sleepAid.pause()
  if (relax?.state.on) return () => relax.set({ on: true })
  return () => isLit && light.set({ lit: true })
}

/** The end of each device's last preview. The next one waits for it, to see what the device does normally. */
const endings = new WeakMap<Controls, Promise<unknown>>()

/** For each device with a preview: the function that lets it continue what it did before. */
const earlier = new WeakMap<Controls, () => unknown>()
/** Call this when the user wants the device to do something else now. Then it doesn't return to what it did before. */
export const noteUse = (controls: Controls) => earlier.delete(controls)

interface Preview {
  controls: Controls
  /** The paths of the pages on which it goes on. The first one is its own. */
  pages: (string | undefined)[]
  /** Epoch milliseconds. */
  since: number
  stop(): Promise<unknown>
}

/** The preview to which the open page belongs. The device may not show it yet, or no longer. */
let current: Preview | undefined

/** Milliseconds after which the phone may have been locked, and may have missed the device's messages. */
const OLD = 60_000

/**
 * Ends the preview if the device still shows it. If nothing else has happened there since, the device continues what it
 * did before. It does so only soon: the phone may be locked meanwhile, and the user asleep.
 */
async function finish({ controls, since, stop }: Preview) {
  const { link, preview } = controls
  const isInTime = beginMoment()
  await endings.get(controls)
  if (preview?.isOn && Date.now() - since > OLD) await preview.look()
  if (preview?.isOn) await stop()
  const goOn = earlier.get(controls)
  earlier.delete(controls)
  if (preview?.isAlone && link.state === 'connected' && isInTime()) await goOn?.()
}
const end = (preview: Preview) => endings.set(preview.controls, finish(preview))

onScreenChange((path) => {
  if (!current || current.pages.includes(path)) return
  end(current)
  current = undefined
})

/** Notes what the device will do after a new preview. If an earlier one is on, that is what it did before both. */
function noteState(controls: Controls) {
  const { preview } = controls
  if (!preview?.isOn) earlier.set(controls, stateOf(controls))
  else if (!preview.isAlone) earlier.delete(controls)
}

/** For pages on which a device shows or plays a preview. It ends when the user leaves them. `subpages`: where it goes on. */
export function usePreview(controls: Controls, stop: () => Promise<unknown>, subpages: Preview['pages'] = []) {
  const whileOpen = useWhileOpen()
  const pages = [useRoute().path, ...subpages]
  const own = () => ({ controls, pages, stop, since: Date.now() })
  current ??= own()

  const lastEnd = () => whileOpen(Promise.resolve(endings.get(controls)))

  /** Call this before each preview. Returns false if the device has become ready for it too late. */
  async function begin(): Promise<boolean> {
    const isInTime = beginMoment()
    await lastEnd()
    if (controls.link.state === 'connected') await whileOpen(Promise.resolve(controls.ready?.()))
    const last = current
    current = own()
    noteState(controls)
    // A device shows only one preview at a time.
    if (controls.preview?.isOn && last && last.pages[0] !== pages[0]) {
      endings.set(controls, last.stop())
      await lastEnd()
    }
    return isInTime()
  }

  return {
    begin,
    /** For a button on the page. */
    end() {
      if (current) end(current)
      current = own()
    },
  }
}
