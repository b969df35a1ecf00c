/*
 * Follows a monitor's battery until the page is left and derives from it whether to warn. Both
 * values depend on the link, so a lost connection also ends the warning.
 */
import { computed, ref } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import { getDeviceConfig } from '../../devices/kinds/registry'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { onLeave } from '../../ui/lifetime'

/** Percent. */
const LOW = 20
const CHARGING = 1

/** The battery of a monitor, while it is connected. */
export function useBattery({ deviceType }: BoundDevice, controls: Monitor | undefined) {
  if (controls?.followBattery) onLeave(controls.followBattery())
  const { warnsOfBattery } = getDeviceConfig(deviceType)
  const battery = computed(() => (controls?.link.state === 'connected' ? controls.battery?.value : undefined))
  const isWarned = ref(false)
  const isLow = computed(() => {
    // Without a report these defaults keep the warning off. At 20 percent it's due, at 21 it
    // isn't.
    const { status = CHARGING, battery: percent = 100 } = battery.value ?? {}
    return warnsOfBattery && !isWarned.value && percent <= LOW && status !== CHARGING
  })
  return { battery, isLow, isWarned }
}
