import { watch } from 'vue'
import type { Controls } from '../devices/capabilities/controls'
import { controlsOf } from '../devices/capabilities/controlsOf'
import type { Outcome } from '../devices/capabilities/outcome'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import type { SettingScreen } from '../devices/kinds/deviceConfig'
import { getDeviceConfig } from '../devices/kinds/registry'
import { useRoot } from '../devices/store/root'
import { onLeave, useHere } from '../ui/lifetime'
import { go, type Query, useQuery } from '../ui/navigation'
import { explainFailure, explainSearch } from './explainFailure'

/** What takes its time can ask whether its user still waits for it. */
type Begin = (isHere: () => boolean) => unknown

/** The device that the screen was opened for. `Need`: what the screen is about; other devices have no way to it. */
export function useDevice<Need extends keyof Controls = 'link'>() {
  // The routes let nobody in without one.
  const device = useRoot().getDevice(useQuery<{ deviceType: string }>().deviceType ?? '') as BoundDevice
  const controls = controlsOf(device) as Controls & Required<Pick<Controls, Need>>
  const screens = getDeviceConfig(device.deviceType).settingScreens ?? {}
  const here = useHere()
  let isHere = true
  onLeave(() => {
    isHere = false
  })

  /**
   * Waits until it has obeyed, and tells whether it has or will. Otherwise the user reads why not: what `failed` says, where
   * nothing else is known.
   */
  async function carryOut(command: Promise<Outcome>, failed?: string): Promise<boolean> {
    const isExplained = explainSearch(device, controls.link, here)
    const outcome = await here(command)
    if (outcome !== 'done' && !(await isExplained)) explainFailure(outcome, device, controls.link, failed)
    return outcome === 'done' || outcome === 'stored'
  }

  /**
   * For what its user wants by opening a screen, once that is clear. Only for somebody who still waits: no lamp lights up
   * because its link comes back in the middle of the night.
   */
  async function whenConnected(begin: Begin) {
    if (await here(controls.ready?.() ?? controls.link.connect())) begin(() => isHere)
  }
  const beginWhen = (isWanted: () => boolean, begin: Begin) =>
    watch(isWanted, (now) => now && whenConnected(begin), { immediate: true })

  /** The way to the device is there again. */
  const whenBack = (act: () => unknown) =>
    watch(
      () => controls.link.state === 'connected',
      (isThere) => isThere && act(),
    )

  /** Opens one of the device's setting screens, with what stands beside its address. */
  const open = (screen: SettingScreen, beside: Query = {}) =>
    go(screens[screen] ?? '', { deviceType: device.deviceType, ...beside })

  return { device, controls, carryOut, beginWhen, whenBack, screens, open }
}
