import type { Failure, Result } from '../../platform/result'
import { done } from '../../platform/result'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Moment } from '../../platform/time/moment'
import { useRoot } from '../../store/root'
import { addToList, refreshBoundDeviceList, refreshBoundDeviceUpgradeVersions } from '../bound/deviceList'
import { updateDeviceWifi } from '../bound/wifiName'
import { getDeviceConfig } from '../kinds/registry'
import { takeFreeRole } from '../scene/scene'
import { onboardingOf } from './onboarding'

/** The server's status if the account already has a device of this kind. */
export const HAS_KIND = 2015

/** An earlier request may have succeeded, and only its answer was lost. */
export async function isBound({ deviceId, deviceType, leftRight = 0 }: BoundDevice) {
  await refreshBoundDeviceList()
  const own = useRoot().getDevice(deviceType)
  return own?.deviceId === deviceId && (own.leftRight ?? 0) === leftRight
}

/** Adds a device to the account. If the server accepts it, it is added even if the caller has gone. */
export async function bindDevice(
  device: BoundDevice,
  isInTime: Moment,
): Promise<Result<BoundDevice, Failure & { serverMessage?: string }>> {
  const answer = await api.bindDevice(device, { isInTime })
  const isUnclear = !answer.ok && (answer.status === HAS_KIND || answer.status < 0)
  if (!answer.ok && !(isUnclear && (await isBound(device)))) return answer
  await addToList(device)
  takeFreeRole(device)
  // The home page will explain how to pair the phone with the speaker. The field is named after one of these lamps.
  if (getDeviceConfig(device.deviceType).speakerPairing) useRoot().firstBind438B = device.deviceType
  if (device.wifiName) updateDeviceWifi(device)
  onboardingOf(device.deviceType).then(({ afterBinding }) => afterBinding?.(device))
  return done(device)
}

/** Seconds. The device is added already: the user shouldn't wait long for news about firmware. */
const TIMEOUT = 5

/** Whether the server offers a newer firmware for a device that was just bound. */
export async function hasNewFirmware({ deviceType }: BoundDevice): Promise<boolean> {
  await refreshBoundDeviceUpgradeVersions(TIMEOUT)
  const store = useRoot()
  const isNew = store.hasNewVersion(deviceType)
  store.setShowNewVersion(deviceType, isNew)
  return isNew
}
