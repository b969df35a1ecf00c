import { t } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { DeviceKindCode } from './codes'
import { getDeviceConfig } from './registry'
import { copyText } from './serverTexts'

/** Keeps "K650TVS-3" on one line. */
const unbroken = (name: string) => name.replace(/-/g, '\u2011')

/** Empty for a kind without a name, and while the server's texts are missing. */
export function getProductName(kind: DeviceKindCode) {
  const { name, ownName } = getDeviceConfig(kind)
  return unbroken((name && copyText(name)) || (ownName ? t(ownName) : ''))
}

/** The name for lists, where some kinds are called like others. */
export function getListedName(kind: DeviceKindCode) {
  const { listedName } = getDeviceConfig(kind)
  return listedName ? t(listedName) : getProductName(kind)
}

export const getDeviceImage = (kind: DeviceKindCode) => getDeviceConfig(kind).picture ?? ''
export const getInstallGuideImage = (kind: DeviceKindCode) => getDeviceConfig(kind).guides?.install ?? ''
export const getSearchGuideImage = (kind: DeviceKindCode) => getDeviceConfig(kind).guides?.serialNumber ?? ''
export const getConfigGuideImage = (kind: DeviceKindCode) => getDeviceConfig(kind).guides?.setUp ?? ''
export const getInstallTips = (kind: DeviceKindCode) => [getDeviceConfig(kind).installTip ?? []].flat()
export const getSsidTag = (kind: DeviceKindCode) => getDeviceConfig(kind).networkTag ?? ''

/** The account may also have devices that this app doesn't show. */
export function isSupportedDevice({ deviceType }: Pick<BoundDevice, 'deviceType'>) {
  const { name, ownName } = getDeviceConfig(deviceType)
  return Boolean(name ?? ownName)
}
