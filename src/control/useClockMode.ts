import { computed } from 'vue'
import type { Controls } from '../devices/capabilities/controls'
import type { ClockMode } from '../platform/time/dateFormat'
import { clockMode } from '../store/clockMode'

/** The device's time format. The phone's format is used if the device has no clock, or hasn't reported it yet. */
export const useClockMode = (controls: Controls) =>
  computed((): ClockMode => {
    const clock = controls.clock?.state
    if (!clock) return clockMode()
    return clock.shows24 ? 24 : 12
  })
