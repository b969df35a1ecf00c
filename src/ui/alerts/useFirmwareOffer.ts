import { upgradeScreenOf } from '../../devices/firmware/upgradeScreen'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName } from '../../devices/kinds/display'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { local } from '../../platform/storage/local'
import { ask } from './ask'
import { useUpdate } from './useUpdate'

/** Says what is new. Who must have it can't turn it down. */
export function askForFirmware(deviceType: DeviceKindCode) {
  const { devVer = '', descr, forcedVer } = useRoot().getDevice(deviceType)?.upgradeInfo ?? {}
  const isForced = forcedVer === 1
  return ask({
    title: `${getProductName(deviceType)} ${t('upgrade_dev_title', { value: `V${devVer}` })}`,
    notes: descr,
    textLeft: true,
    confirm: 'upgrade_now',
    cancel: isForced ? undefined : 'ignore',
    closable: !isForced,
    mustAnswer: isForced,
    stacked: true,
  })
}

async function offer({ deviceType }: BoundDevice, declinedKey: string) {
  const answer = await askForFirmware(deviceType)
  useRoot().setShowNewVersion(deviceType, false)
  if (answer === 'cancel') local.set(declinedKey, '1')
  return answer === 'confirm'
}

/**
 * Tells of a device's new firmware until somebody has answered, at most once a login, and never again once it was
 * declined. What this answers says whether there is one to tell of.
 */
export function useFirmwareOffer(device: BoundDevice) {
  const { deviceType } = device
  const store = useRoot()
  const update = useUpdate()
  let isTold = false

  async function tell(screen: string, declinedKey: string) {
    if (await offer(device, declinedKey)) update(device, screen)
  }

  return () => {
    const declinedKey = `newver_${deviceType}_${store.getDevice(deviceType)?.upgradeInfo?.devVer}`
    const isDue = store.hasNewVersion(deviceType) && store.shouldShowNewVersion(deviceType) && !local.get(declinedKey)
    const screen = isDue && upgradeScreenOf(device)
    if (!screen) return false
    // A device that comes and goes while its user reads doesn't ask again.
    if (!isTold) tell(screen, declinedKey)
    isTold = true
    return true
  }
}
