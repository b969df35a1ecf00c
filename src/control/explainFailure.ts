import type { Outcome } from '../devices/capabilities/outcome'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { getProductName } from '../devices/kinds/display'
import { getDeviceConfig, isOverDeviceServer } from '../devices/kinds/registry'
import type { DeviceLink } from '../devices/links/deviceLink'
import { t } from '../i18n'
import { isIOS } from '../platform/launch'
import { findLocationObstacle, findNearbyObstacle } from '../platform/permissions'
import { ask } from '../ui/alerts/ask'
import { explainConnection } from '../ui/alerts/deviceQuestions'
import { askForBluetooth, explainObstacle } from '../ui/alerts/phoneQuestions'
import { toast } from '../ui/components/toast'
import type { useHere } from '../ui/lifetime'
import { onScreenChange } from '../ui/navigation'
import { showOperationToast } from './operationToast'

type Here = ReturnType<typeof useHere>

/** On an iPhone a toast is enough, unless it matters: for an alarm that was not saved, say. */
async function explainOutOfReach({ deviceType }: BoundDevice, link: DeviceLink, matters: boolean) {
  const obstacle = await (matters ? findNearbyObstacle() : findLocationObstacle())
  if (!explaining) return
  if (obstacle) await explainObstacle(obstacle)
  else if (isIOS && !matters) showOperationToast(link)
  else if (await explainConnection(deviceType)) link.connect()
}

function explainSetUp({ deviceType }: BoundDevice) {
  const { settingUp: content = 'dev_light_debug_tips' } = getDeviceConfig(deviceType)
  return ask({ content, values: { value: getProductName(deviceType) } })
}

/** What stands in an alert until its user has read it; the others pass by. */
function alertFor(outcome: Outcome, device: BoundDevice, { state }: DeviceLink) {
  if (outcome === 'refused') return explainSetUp
  const matters = outcome === 'unheard'
  if (outcome !== 'failed' && !matters) return undefined
  if (isOverDeviceServer(device.deviceType)) return matters ? () => explainConnection(device.deviceType) : undefined
  if (state === 'bluetoothOff') return askForBluetooth
  if (!matters && state !== 'offline') return undefined
  return (device: BoundDevice, link: DeviceLink) => explainOutOfReach(device, link, matters)
}

/** An alert that goes with its screen is never answered. */
let explaining = false
onScreenChange(() => {
  explaining = false
})

/** A slider may be refused several times before the finger stops. */
async function once(say: () => Promise<unknown>) {
  if (explaining) return
  explaining = true
  await say()
  explaining = false
}

/**
 * What keeps the phone from looking for a device, where it has to: its user reads that at once, not when the search has
 * failed. Tells whether there is anything.
 */
export async function explainSearch({ deviceType }: BoundDevice, link: DeviceLink, here: Here): Promise<boolean> {
  const isSought = link.state === 'connecting' || link.state === 'offline'
  if (!isSought || isOverDeviceServer(deviceType)) return false
  const obstacle = await here(findNearbyObstacle())
  if (obstacle) once(() => explainObstacle(obstacle))
  return Boolean(obstacle)
}

/** Says why a device did not do, or not yet, what it was told. */
export function explainFailure(outcome: Outcome, device: BoundDevice, link: DeviceLink, failed = 'actionIs_fail') {
  const alert = alertFor(outcome, device, link)
  if (!alert) {
    if (outcome === 'stored') toast(t('device_offline'))
    if (outcome === 'unsaved') toast(t('login_fail'))
    if (outcome === 'failed') showOperationToast(link, t(failed))
    return
  }
  once(() => alert(device, link))
}
