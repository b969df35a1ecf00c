import { shallowRef, watch } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import type { Reading } from '../../devices/store/reading'
import { useRoot } from '../../devices/store/root'
import { type LiveValues, noValues, readLiveValues } from './liveValues'

/** Milliseconds of silence after which nobody knows what has become of the sleeper. */
const SILENCE = 20_000
/** Milliseconds after which the last reading helps nobody who comes back to the page. */
const MEMORY = 600_000

/** The live values of one bed side. They run only while the monitor is free for them and the page is there to show them. */
export function useLiveData(deviceId: string, road: Monitor, side: () => number, isBusy: () => boolean) {
  const store = useRoot()
  const values = shallowRef<LiveValues>(noValues)

  /** The last reading of this side, until the monitor tells something newer. */
  function latest(): LiveValues {
    const last = store.realtimeData
    const holds = last?.deviceId === deviceId && last.side === side() && Date.now() - last.at < MEMORY
    return holds ? { ...readLiveValues(last.reading), waiting: true } : noValues
  }

  function follow(side: number) {
    let found = false
    let silence: ReturnType<typeof setTimeout>

    function hear(reading: Reading) {
      const now = readLiveValues(reading)
      // Asked anew, a monitor takes some seconds to find the pulse again.
      values.value = now.waiting && !found ? { ...latest(), ...now } : now
      found ||= !now.waiting
      // Without rates it still tells of the air.
      if (!now.waiting || !store.realtimeData) store.realtimeData = { deviceId, side, at: Date.now(), reading }
      clearTimeout(silence)
      if (!reading.lasts) awaitNext()
    }

    function askAnew() {
      stop()
      found = false
      store.realtimeData = undefined
      values.value = noValues
      stop = road.followLive(side, hear)
      awaitNext()
    }

    function awaitNext() {
      clearTimeout(silence)
      silence = setTimeout(askAnew, SILENCE)
    }

    let stop = road.followLive(side, hear)
    awaitNext()
    return () => {
      clearTimeout(silence)
      stop()
    }
  }

  watch(
    [() => road.link.state === 'connected', () => isBusy(), side],
    ([connected, busy, side], _, onCleanup) => {
      if (!connected) store.realtimeData = undefined
      values.value = latest()
      if (connected && !busy) onCleanup(follow(side))
    },
    { immediate: true },
  )
  return values
}
