import type { Outcome } from '../devices/families/outcome'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { getProductName } from '../devices/kinds/display'
import { getDeviceConfig } from '../devices/kinds/registry'
import type { DeviceLink } from '../devices/links/deviceLink'
import { t } from '../i18n'
import { isIOS } from '../platform/launch'
import { findLocationObstacle } from '../platform/permissions'
import { ask } from '../ui/alerts/ask'
import { explainConnection } from '../ui/alerts/deviceQuestions'
import { askForBluetooth, explainObstacle } from '../ui/alerts/phoneQuestions'
import { showOperationToast } from '../ui/components/operationToast'
import { toast } from '../ui/components/toast'
import { onScreenChange } from '../ui/navigation'

/** Only a phone nearby reaches it, and what is in the way may be the phone's own. */
async function explainAbsence({ deviceType }: BoundDevice, link: DeviceLink) {
  const obstacle = await findLocationObstacle()
  if (!explaining) return
  if (obstacle) await explainObstacle(obstacle)
  // On an iPhone the line above the device says it all.
  else if (!isIOS && (await explainConnection(deviceType))) link.connect()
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
  if (getDeviceConfig(device.deviceType).tcpApi) return matters ? () => explainConnection(device.deviceType) : undefined
  if (state === 'bluetoothOff') return askForBluetooth
  return matters || state === 'offline' ? explainAbsence : undefined
}

/** An alert that goes with its screen is never answered. */
let explaining = false
onScreenChange(() => {
  explaining = false
})

/** Says why a device did not do, or not yet, what it was told. */
export async function explainFailure(
  outcome: Outcome,
  device: BoundDevice,
  link: DeviceLink,
  failed = 'actionIs_fail',
) {
  const alert = alertFor(outcome, device, link)
  if (!alert) {
    if (outcome === 'stored') toast(t('device_offline'))
    if (outcome === 'unsaved') toast(t('login_fail'))
    if (outcome === 'failed') showOperationToast(link, t(failed))
    return
  }
  // A slider may be refused several times before the finger stops.
  if (explaining) return
  explaining = true
  await alert(device, link)
  explaining = false
}
