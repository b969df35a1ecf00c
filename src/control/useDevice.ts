import { watch } from 'vue'
import type { Controls } from '../devices/capabilities/controls'
import { controlsOf } from '../devices/capabilities/controlsOf'
import { isAccepted, type Outcome } from '../devices/capabilities/outcome'
import type { SettingScreen } from '../devices/kinds/deviceConfig'
import { getDeviceConfig } from '../devices/kinds/registry'
import type { TextKey } from '../i18n'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { beginMoment } from '../platform/time/moment'
import { useRoot } from '../store/root'
import { useTurns, useWhileOpen } from '../ui/lifetime'
import { go, type Query, useQuery } from '../ui/navigation'
import { explainFailure, explainSearch } from './explainFailure'

/** A longer action can check with `isWanted` whether the screen is still open, and whether it isn't too late. */
type Begin = (isWanted: () => boolean) => unknown

/** A change of only one of these doesn't switch anything on or off. */
const SLIDERS = ['brightness', 'warmth', 'volume', 'minutes']
function isOfSlider(change: object) {
  const names = Object.keys(change)
  return names.length === 1 && SLIDERS.includes(names[0])
}

/** The device that the screen was opened for. `Need`: the control that every device with this screen has. */
export function useDevice<Need extends keyof Controls = 'link'>() {
  // The route has checked that the device exists.
  const device = useRoot().getDevice(useQuery<{ deviceType: string }>().deviceType ?? '') as BoundDevice
  const controls = controlsOf(device) as Controls & Required<Pick<Controls, Need>>
  const screens = getDeviceConfig(device.deviceType).settingScreens ?? {}
  const whileOpen = useWhileOpen()
  // The only turn lasts as long as the screen.
  const isHere = useTurns()()

  /**
   * Waits for a command. Resolves with true if the device has carried it out, or will do so later. Otherwise the user
   * reads the reason, or the text `failed` if the reason is unknown.
   */
  async function carryOut(command: Promise<Outcome>, failed?: TextKey): Promise<boolean> {
    const isExplained = explainSearch(device, controls.link, whileOpen)
    const outcome = await whileOpen(command)
    if (outcome !== 'done' && !(await isExplained)) explainFailure(outcome, device, controls.link, failed)
    return isAccepted(outcome)
  }

  /** The same for a change of what the device does now, not of its settings. */
  function use(change: object, command: Promise<Outcome>) {
    // After a preview the device must not return to something else.
    if (controls.preview && !isOfSlider(change)) controls.preview.restore = undefined
    return carryOut(command)
  }

  /**
   * Starts what the screen is for when the device is connected. It does so only soon, and while the screen is open, so
   * that no lamp lights up because it reconnects in the middle of the night.
   */
  async function whenConnected(begin: Begin) {
    const isInTime = beginMoment()
    const isWanted = () => isHere() && isInTime()
    if ((await whileOpen(controls.ready?.() ?? controls.link.connect())) && isInTime()) begin(isWanted)
  }
  const beginWhen = (isWanted: () => boolean, begin: Begin) =>
    watch(isWanted, (now) => now && whenConnected(begin), { immediate: true })

  const onReconnect = (act: () => unknown) =>
    watch(
      () => controls.link.state === 'connected',
      (isThere) => isThere && act(),
    )

  /** Opens one of the device's setting screens with these values. */
  const open = (screen: SettingScreen, values: Query = {}) =>
    go(screens[screen] ?? '', { deviceType: device.deviceType, ...values })

  return { device, controls, carryOut, use, beginWhen, onReconnect, screens, open }
}
