import { useRoute } from 'vue-router'
import type { Controls } from '../devices/capabilities/controls'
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

/** How often the user has switched something on each device. */
const uses = new WeakMap<Controls, number>()
/** Call this when the user wants the device to do something else now. Then it doesn't return to what it did before. */
export const noteUse = (controls: Controls) => uses.set(controls, (uses.get(controls) ?? 0) + 1)

interface Preview {
  controls: Controls
  /** The paths of the pages on which it goes on. The first one is its own. */
  pages: (string | undefined)[]
  /** Epoch milliseconds. */
  since: number
  stop(): Promise<unknown>
  /** Lets the device continue what it did before. */
  goOn?(): unknown
}

/** The preview to which the open page belongs. The device may not show it yet, or no longer. */
let current: Preview | undefined

/** Milliseconds after which the phone may have been locked, and may have missed the device's messages. */
const OLD = 60_000

/**
 * Ends the preview if the device still shows it. If nothing else has happened there since, the device continues what it
 * did before.
 */
async function finish({ controls, since, stop, goOn }: Preview) {
  const { link, preview } = controls
  const before = uses.get(controls)
  await endings.get(controls)
  if (preview?.isOn && Date.now() - since > OLD) await preview.look()
  if (preview?.isOn) await stop()
  if (preview?.isAlone && link.state === 'connected' && uses.get(controls) === before) await goOn?.()
}
const end = (preview: Preview) => endings.set(preview.controls, finish(preview))

onScreenChange((path) => {
  if (!current || current.pages.includes(path)) return
  end(current)
  current = undefined
})

/**
 * For pages on which a device shows or plays a preview. It ends when the user leaves them. `subpages`: where it goes on.
 * Call `begin` before each preview.
 */
export function usePreview(controls: Controls, stop: () => Promise<unknown>, subpages: Preview['pages'] = []) {
  const whileOpen = useWhileOpen()
  const pages = [useRoute().path, ...subpages]
  const own = () => ({ controls, pages, stop, since: Date.now() })
  current ??= own()

  async function begin() {
    await whileOpen(Promise.resolve(endings.get(controls)))
    if (controls.link.state === 'connected') await whileOpen(Promise.resolve(controls.ready?.()))
    const { preview } = controls
    const last = current
    const isOn = preview?.isOn
    // After the end of an earlier preview, by the device's own key for example, the device does what its user wants.
    const goOn = !isOn ? stateOf(controls) : preview?.isAlone ? last?.goOn : undefined
    current = { ...own(), goOn }
    if (!isOn || !last || last.pages[0] === pages[0]) return
    // A device shows only one preview at a time.
    endings.set(controls, last.stop())
    await whileOpen(Promise.resolve(endings.get(controls)))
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
