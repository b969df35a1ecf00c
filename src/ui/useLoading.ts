import { ref, shallowRef, type WatchSource, watch } from 'vue'
import type { DeviceLink } from '../devices/links/deviceLink'
import { keepTrying } from '../platform/keepTrying'
import { onLeave, useLatest } from './lifetime'

/** After this time the user reads that something couldn't be loaded, in milliseconds. A later answer is still shown. */
export const LOADING_TIME = 15_000

interface Options {
  /** What it belongs to, for example a month. When it changes, the data of the new one is loaded. */
  of?: WatchSource<unknown>
  /** The device that has it. By default it comes from the server. */
  link?: DeviceLink
  /** Loads it again also after a success when the user or the network comes back: it may have changed meanwhile. */
  onReturn?: boolean
  /** Tells the user the reason for a failure, but not again each time that it is repeated. */
  explain?: () => unknown
}

/**
 * Loads what a screen shows. `ask` resolves with it, or with `undefined` or `false` if that fails. Then it is loaded
 * again by itself, and at once when the user taps (`load`), or when the user, the network or the device is back.
 */
export function useLoading<Data>(
  ask: () => Promise<Data | undefined | false>,
  { of, link, onReturn, explain }: Options = {},
) {
  const latest = useLatest()
  /** The last one that was loaded, also while it is loading again. */
  const data = shallowRef<Data>()
  const failed = ref(false)
  let needsExplanation = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function end(answer?: Data | false) {
    clearTimeout(timer)
    failed.value = !answer
    if (answer) data.value = answer
    else if (needsExplanation) explain?.()
    needsExplanation = false
  }

  function giveUp() {
    end()
    trying.doubt()
  }

  async function tryOnce() {
    clearTimeout(timer)
    timer = setTimeout(giveUp, LOADING_TIME)
    end(await latest(ask()))
    return !failed.value
  }

  const isConnected = () => link?.state === 'connected'
  const trying = keepTrying(tryOnce, { onReturn, ...(link && { can: isConnected }) })
  function load() {
    failed.value = false
    needsExplanation = true
    trying.start()
  }

  function loadOther() {
    data.value = undefined
    load()
  }
  watch(of ?? [], loadOther, { immediate: true })
  // An answer from before may be lost.
  watch(isConnected, (isThere) => isThere && (failed.value || !data.value) && trying.start())
  onLeave(trying.stop)
  onLeave(() => clearTimeout(timer))
  return { data, failed, load }
}
