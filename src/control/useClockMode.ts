import { computed } from 'vue'
import type { Controls } from '../devices/capabilities/controls'
import { clockMode } from '../people/sleepReminder'
import type { ClockMode } from '../platform/time/dateFormat'

/** Times are shown as the device shows them, or as the phone does where it has no clock and until it has told. */
export const useClockMode = (controls: Controls) =>
  computed((): ClockMode => {
    const clock = controls.clock?.now
    if (!clock) return clockMode()
    return clock.shows24 ? 24 : 12
  })
