import { computed, ref } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { onLeave } from '../../ui/lifetime'

/** Percent. */
const LOW = 20
const CHARGING = 1

/** The battery of a monitor that runs on one, for as long as the monitor is connected. */
export function useBattery({ deviceType }: BoundDevice, road: Monitor | undefined) {
  if (road?.followBattery) onLeave(road.followBattery())
  const { warnsOfBattery } = getDeviceConfig(deviceType)
  const battery = computed(() => (road?.link.state === 'connected' ? road.battery?.value : undefined))
  const isWarned = ref(false)
  const isLow = computed(() => {
    const { status = CHARGING, battery: percent = 100 } = battery.value ?? {}
    return warnsOfBattery && !isWarned.value && percent <= LOW && status !== CHARGING
  })
  return { battery, isLow, isWarned }
}
