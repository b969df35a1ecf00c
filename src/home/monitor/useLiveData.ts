import { computed, shallowRef, watch } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import { keepTrying } from '../../platform/keepTrying'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Reading } from '../../store/reading'
import { useRoot } from '../../store/root'
import { type LiveValues, noValues, readLiveValues } from './liveValues'
import type { BedSides } from './useBedSides'

/** Without a reading for this time the shown values are outdated, in milliseconds. */
const MAX_GAP = 20_000
/** The first pause before a monitor is asked again, in milliseconds. */
const PAUSE = 1000
/** The last reading is shown again when the page is reopened within this time, in milliseconds. */
const KEPT_FOR = 600_000

/** The live values of the shown side. They are requested only while the page is open and the monitor isn't busy. */
export function useLiveData(
  { deviceId }: BoundDevice,
  controls: Monitor,
  sides: Pick<BedSides, 'shown' | 'mayShow'>,
  isBusy: () => boolean,
) {
  const store = useRoot()
  const values = shallowRef<LiveValues>(noValues)

  /** The last reading of this side, until there is a new one. */
  function latest(): LiveValues {
    const last = store.realtimeData
    const holds = last?.deviceId === deviceId && last.side === sides.shown && Date.now() - last.at < KEPT_FOR
    return holds ? { ...readLiveValues(last.reading), waiting: true } : noValues
  }

  /** Listens to one side. A monitor that refuses or stays silent is asked again, ever more rarely. */
  function follow(side: number) {
    let found = false
    let silence: ReturnType<typeof setTimeout>
    let stop = () => {}
    let noteSuccess = () => {}

    function onReading(reading: Reading) {
      noteSuccess()
      const now = readLiveValues(reading)
      // After a new request a monitor needs some seconds for the first rates. Keep the last ones until then.
      values.value = now.waiting && !found ? { ...latest(), ...now } : now
      found ||= !now.waiting
      // Without rates it still tells of the air.
      if (!now.waiting || !store.realtimeData) store.realtimeData = { deviceId, side, at: Date.now(), reading }
      clearTimeout(silence)
      if (!reading.lasts) awaitNext()
    }

    function awaitNext() {
      clearTimeout(silence)
      silence = setTimeout(() => {
        found = false
        store.realtimeData = undefined
        values.value = noValues
        asking.lose()
      }, MAX_GAP)
    }

    const asking = keepTrying(
      () =>
        new Promise((resolve) => {
          noteSuccess = () => resolve(true)
          stop()
          stop = controls.followLive(side, onReading, asking.lose)
          awaitNext()
        }),
      { pause: PAUSE, can: () => true },
    )
    asking.start()
    return () => {
      clearTimeout(silence)
      asking.stop()
      stop()
    }
  }

  watch(
    [() => controls.link.state === 'connected', () => isBusy(), () => sides.shown],
    ([connected, busy, side], _, onCleanup) => {
      if (!connected) store.realtimeData = undefined
      values.value = latest()
      if (connected && !busy) onCleanup(follow(side))
    },
    { immediate: true },
  )
  return computed(() => {
    const { value: now } = values
    // Asked anew for each reading, since the answer changes with time.
    return sides.mayShow() ? now : noValues
  })
}
