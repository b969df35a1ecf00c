import { DEVICE_TYPE_NONE, DEVICE_TYPE_PHONE, type DeviceKindCode } from './codes'
import type { DeviceConfig, Family, FamilyConfig, KindConfig } from './deviceConfig'
import { monitors } from './monitors'
import { sleepAids } from './sleepAids'

export const kinds: readonly DeviceConfig[] = [...monitors, ...sleepAids]

/** The entry of a kind, or an empty one for an unknown kind. */
export const getDeviceConfig = (kind: DeviceKindCode): Partial<KindConfig> =>
  kinds.find(({ code }) => code === kind) ?? {}

/** The entry of a kind with its family's own fields. Throws for a kind of another family. */
export function familyConfig<Name extends Family>(family: Name, kind: DeviceKindCode): KindConfig & FamilyConfig<Name> {
  const isServed = (config: DeviceConfig): config is DeviceConfig & FamilyConfig<Name> =>
    config.code === kind && config.family === family
  const config = kinds.find(isServed)
  if (!config) throw new Error(`${kind} isn't served by ${family}`)
  return config
}

/** The phone may name a tab in the last part of the address. */
export const withAnyTab = (path: string) => path.replace(/^(\/[^/]+\/).*/, '$1:id?')

/** The kind that a screen belongs to, if there is only one. */
export const kindOfScreen = (path: string): DeviceKindCode =>
  kinds.find(({ controlScreen = '', homeScreens = {} }) =>
    [controlScreen, ...Object.values(homeScreens)].map(withAnyTab).includes(withAnyTab(path)),
  )?.code ?? DEVICE_TYPE_NONE

/** Finds the kind by the serial number, or by the name that the device advertises over Bluetooth. */
export const getDeviceType = (name: string): DeviceKindCode =>
  kinds.find(({ serial }) => serial?.test(name))?.code ?? DEVICE_TYPE_NONE

/** Whether a found device is also sold as this kind, for another use. */
export const isUseOf = (kind: DeviceKindCode, found: DeviceKindCode) =>
  Boolean(getDeviceConfig(found).uses?.some((use) => use.kind === kind))

/** Whether a user who searches this kind may mean the found device. */
export const mayMean = (kind: DeviceKindCode, found: DeviceKindCode) =>
  found === kind || isUseOf(kind, found) || Boolean(getDeviceConfig(kind).lookalikes?.includes(found))

/** Finds the kind by the name of the device's own network. */
export const getDeviceTypeByWiFiName = (ssid: string): DeviceKindCode =>
  kinds.find(({ network }) => network?.test(ssid))?.code ?? DEVICE_TYPE_NONE

const hasTag = ({ networkTag, networkTags = networkTag ? [networkTag] : [] }: Partial<KindConfig>, ssid: string) =>
  networkTags.some((tag) => ssid.toLowerCase().startsWith(tag.toLowerCase()))

/** Whether this may be the set-up network of such a device. */
export const isNetworkOf = (kind: DeviceKindCode, ssid: string) => hasTag(getDeviceConfig(kind), ssid)

/** Whether a network belongs to a device in set-up mode. It has no internet. */
export const isDeviceNetwork = (ssid: string) =>
  getDeviceTypeByWiFiName(ssid) !== DEVICE_TYPE_NONE || kinds.some((config) => hasTag(config, ssid))

/** Whether such a device gets the home's Wi-Fi password in its own network, not over Bluetooth. */
export function needsOwnNetwork(kind: DeviceKindCode): boolean {
  const { network, bluetooth } = getDeviceConfig(kind)
  return Boolean(network) && bluetooth !== 'binding'
}

export const isPhone = (kind: DeviceKindCode) => kind === DEVICE_TYPE_PHONE
export const isMonitorDevice = (kind: DeviceKindCode) => getDeviceConfig(kind).role === 'monitor'
export const isAidDevice = (kind: DeviceKindCode) => getDeviceConfig(kind).role === 'sleepAid'

/** Whether a phone has to be near the device to reach it. */
export const isOverBluetooth = (kind: DeviceKindCode) => getDeviceConfig(kind).reachedOver === 'bluetooth'
export const isOverDeviceServer = (kind: DeviceKindCode) => getDeviceConfig(kind).reachedOver === 'deviceServer'

export const isBleBind = (kind: DeviceKindCode) => getDeviceConfig(kind).bluetooth !== undefined

/** The sleep aids that a monitor can control. */
export const supportDevice = (monitor: DeviceKindCode) => getDeviceConfig(monitor).supports ?? []
export const interConnectMatch = (monitor: DeviceKindCode, aid: DeviceKindCode) => supportDevice(monitor).includes(aid)
