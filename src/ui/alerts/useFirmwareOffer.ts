import { upgradeScreenOf } from '../../devices/firmware/upgradeScreen'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName } from '../../devices/kinds/display'
import { t, unchecked } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { local } from '../../platform/storage/local'
import { useRoot } from '../../store/root'
import { ask } from './ask'
import { useUpdate } from './useUpdate'

/** Shows a new firmware with its release notes. A forced one can't be declined. */
export function askForFirmware(deviceType: DeviceKindCode) {
  const { devVer = '', descr, forcedVer } = useRoot().getDevice(deviceType)?.upgradeInfo ?? {}
  const isForced = forcedVer === 1
  return ask({
    title: unchecked(`${getProductName(deviceType)} ${t('upgrade_dev_title', { value: `V${devVer}` })}`),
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
 * Offers a device's new firmware, at most once a login, and not again after the user has declined it. The returned
 * function returns whether there is one to offer.
 */
export function useFirmwareOffer(device: BoundDevice) {
  const { deviceType } = device
  const store = useRoot()
  const update = useUpdate()
  let isReported = false

  async function tell(screen: string, declinedKey: string) {
    if (await offer(device, declinedKey)) update(device, screen)
  }

  return () => {
    const declinedKey = `newver_${deviceType}_${store.getDevice(deviceType)?.upgradeInfo?.devVer}`
    const isDue = store.hasNewVersion(deviceType) && store.shouldShowNewVersion(deviceType) && !local.get(declinedKey)
    const screen = isDue && upgradeScreenOf(device)
    if (!screen) return false
    // Don't ask again when the device reconnects while the alert is open.
    if (!isReported) tell(screen, declinedKey)
    isReported = true
    return true
  }
}
