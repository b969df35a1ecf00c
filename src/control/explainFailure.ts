import type { Outcome } from '../devices/capabilities/outcome'
import { getProductName } from '../devices/kinds/display'
import { getDeviceConfig, isOverDeviceServer } from '../devices/kinds/registry'
import type { DeviceLink } from '../devices/links/deviceLink'
import { type TextKey, t } from '../i18n'
import { isIOS } from '../platform/launch'
import { findAndroidLocationObstacle, findLocationObstacle } from '../platform/permissions'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { ask } from '../ui/alerts/ask'
import { explainConnection } from '../ui/alerts/deviceQuestions'
import { askForBluetooth, explainObstacle } from '../ui/alerts/phoneQuestions'
import { toast } from '../ui/components/toast'
import type { useWhileOpen } from '../ui/lifetime'
import { onScreenChange } from '../ui/navigation'
import { showOperationToast, showServerToast } from './operationToast'

type WhileOpen = ReturnType<typeof useWhileOpen>

/** On an iPhone a toast is enough, unless it matters. */
async function explainOutOfReach({ deviceType }: BoundDevice, link: DeviceLink, matters: boolean) {
  const obstacle = await (matters ? findAndroidLocationObstacle() : findLocationObstacle())
  if (!explaining) return
  if (obstacle) await explainObstacle(obstacle)
  else if (isIOS && !matters) showOperationToast(link)
  else if (await explainConnection(deviceType)) link.connect()
}

function explainSetUp({ deviceType }: BoundDevice) {
  const { settingUp: content = 'dev_light_debug_tips' } = getDeviceConfig(deviceType)
  return ask({ content, values: { value: getProductName(deviceType) } })
}

/** The alert for an outcome. Outcomes without one are shown as a toast. */
function alertFor(outcome: Outcome, device: BoundDevice, { state }: DeviceLink) {
  if (outcome === 'refused') return explainSetUp
  // An alarm must ring, and a toast is easily missed.
  const matters = outcome === 'unconfirmed'
  if (outcome !== 'failed' && !matters) return undefined
  if (isOverDeviceServer(device.deviceType)) return matters ? () => explainConnection(device.deviceType) : undefined
  if (state === 'bluetoothOff') return askForBluetooth
  if (!matters && state !== 'offline') return undefined
  return (device: BoundDevice, link: DeviceLink) => explainOutOfReach(device, link, matters)
}

/** Reset when the screen changes, because an alert that closes with its screen is never answered. */
let explaining = false
onScreenChange(() => {
  explaining = false
})

/** Shows one alert at a time: while a finger moves a slider, several commands may fail. */
async function once(say: () => Promise<unknown>) {
  if (explaining) return
  explaining = true
  await say()
  explaining = false
}

/**
 * If the phone has to search for the device but can't, because Bluetooth or location is off or not allowed, this says
 * so at once, and not only after the search has failed. Resolves with true if there is such an obstacle.
 */
export async function explainSearch(
  { deviceType }: BoundDevice,
  link: DeviceLink,
  whileOpen: WhileOpen,
): Promise<boolean> {
  const isSearching = link.state === 'connecting' || link.state === 'offline'
  if (!isSearching || isOverDeviceServer(deviceType)) return false
  const obstacle = await whileOpen(findAndroidLocationObstacle())
  if (obstacle) once(() => explainObstacle(obstacle))
  return Boolean(obstacle)
}

function explainUnsaved({ deviceType }: BoundDevice) {
  const { unsaved } = getDeviceConfig(deviceType)
  if (unsaved) return toast(t(unsaved))
  // Devices on Wi-Fi are useless without a network, so their text tells what to do.
  showServerToast(isOverDeviceServer(deviceType) ? 'net_failed_try_layter' : 'login_fail')
}

/** Says why a device didn't carry out a command, or hasn't yet. */
export function explainFailure(
  outcome: Outcome,
  device: BoundDevice,
  link: DeviceLink,
  failed: TextKey = 'actionIs_fail',
) {
  const alert = alertFor(outcome, device, link)
  if (!alert) {
    if (outcome === 'stored') toast(t('device_offline'))
    if (outcome === 'unsaved') explainUnsaved(device)
    if (outcome === 'failed') showOperationToast(link, t(failed))
    return
  }
  once(() => alert(device, link))
}
