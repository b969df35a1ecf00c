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

interface PreviewOfPage {
  controls: Controls
  /** The paths of the pages on which it goes on. The first one is its own. */
  pages: (string | undefined)[]
  stop(): Promise<unknown>
}

/** The preview to which the open page belongs. The device may not show it yet, or no longer. */
let current: PreviewOfPage | undefined

/** The end of each device's last preview. The next one waits for it, to see what the device does normally. */
const endings = new WeakMap<Controls, Promise<unknown>>()

/**
 * Ends the preview. `stop` does nothing if the device does something else by now, such as ringing an alarm. After a
 * preview the device returns to what it did before, unless somebody wants something else since. It does so only soon:
 * the phone may be locked, and the user asleep.
 */
async function finish({ controls, stop }: PreviewOfPage) {
  const { link, preview } = controls
  const isInTime = beginMoment()
  await endings.get(controls)
  await stop()
  if (!preview?.restore) return
  const { restore } = preview
  preview.restore = undefined
  if (link.state === 'connected' && isInTime()) await restore()
}
const end = (preview: PreviewOfPage) => endings.set(preview.controls, finish(preview))

onScreenChange((path) => {
  if (!current || current.pages.includes(path)) return
  end(current)
  current = undefined
})

/**
 * For pages on which a device shows or plays a preview. It ends when the user leaves them. `subpages`: where it goes
 * on.
 */
export function usePreview(controls: Controls, stop: () => Promise<unknown>, subpages: PreviewOfPage['pages'] = []) {
  const whileOpen = useWhileOpen()
  const own: PreviewOfPage = { controls, pages: [useRoute().path, ...subpages], stop }
  current ??= own

  const lastEnd = () => whileOpen(Promise.resolve(endings.get(controls)))

  /** Call this before each preview. Returns false if the last one has ended too late for it. */
  async function begin(): Promise<boolean> {
    const isInTime = beginMoment()
    await lastEnd()
    // A device shows only one preview at a time.
    const last = current
    current = own
    if (last && last.pages[0] !== own.pages[0]) {
      endings.set(controls, last.stop())
      await lastEnd()
    }
    if (!isInTime()) return false
    if (controls.preview) controls.preview.noteState = () => stateOf(controls)
    return true
  }

  return {
    begin,
    /** For a button on the page. */
    end: () => end(own),
  }
}
