import {
  DEVICE_TYPE_NONE,
  DEVICE_TYPE_W318T,
  DEVICE_TYPE_W319T,
  DEVICE_TYPE_W319T_MATTRESS,
  DEVICE_TYPE_W540A,
  type DeviceKindCode,
} from './codes'
import type { DeviceConfig, Family, FamilyConfig, KindConfig } from './deviceConfig'
import { monitors } from './monitors'
import { sleepAids } from './sleepAids'

const kinds: DeviceConfig[] = [...monitors, ...sleepAids]

/** The entry of a kind. One that the app doesn't know has no properties. */
export const getDeviceConfig = (kind: DeviceKindCode): Partial<KindConfig> =>
  kinds.find(({ code }) => code === kind) ?? {}

/** The entry of a kind with what only its family needs to know. To ask for another family's kind is a bug. */
export function familyConfig<Name extends Family>(family: Name, kind: DeviceKindCode): KindConfig & FamilyConfig<Name> {
  const isServed = (config: DeviceConfig): config is DeviceConfig & FamilyConfig<Name> =>
    config.code === kind && config.family === family
  const config = kinds.find(isServed)
  if (!config) throw new Error(`${kind} isn't served by ${family}`)
  return config
}

/** The kind that has this screen for itself. */
export const kindOfScreen = (path: string): DeviceKindCode =>
  kinds.find(({ controlScreen, homeScreens = {} }) => [controlScreen, ...Object.values(homeScreens)].includes(path))
    ?.code ?? DEVICE_TYPE_NONE

/** Tells the kind by the serial number, or by the name that the device advertises over Bluetooth. */
export const getDeviceType = (name: string): DeviceKindCode =>
  kinds.find(({ serial }) => serial?.test(name))?.code ?? DEVICE_TYPE_NONE

/** Kinds that somebody may have who has chosen this one: pillows look alike. */
export function looksLike(kind: DeviceKindCode): DeviceKindCode[] {
  if (kind === DEVICE_TYPE_W540A) return [kind, DEVICE_TYPE_W318T, DEVICE_TYPE_W319T]
  return kind === DEVICE_TYPE_W319T_MATTRESS ? [DEVICE_TYPE_W319T] : [kind]
}

/** Tells the kind by the name of the device's own network. */
export const getDeviceTypeByWiFiName = (ssid: string): DeviceKindCode =>
  kinds.find(({ network }) => network?.test(ssid))?.code ?? DEVICE_TYPE_NONE

const hasTag = ({ networkTag = '', networkTags = networkTag ? [networkTag] : [] }: Partial<KindConfig>, ssid: string) =>
  networkTags.some((tag) => ssid.toLowerCase().startsWith(tag.toLowerCase()))

/** Whether a device of this kind may have this network for its set-up. */
export const isNetworkOf = (kind: DeviceKindCode, ssid: string) => hasTag(getDeviceConfig(kind), ssid)

/** Whether a network is a device's own: it leads nowhere. */
export const isDeviceNetwork = (ssid: string) =>
  getDeviceTypeByWiFiName(ssid) !== DEVICE_TYPE_NONE || kinds.some((config) => hasTag(config, ssid))

/** Whether a device of this kind hears of the home's Wi-Fi only in the network that it opens itself. */
export function needsOwnNetwork(kind: DeviceKindCode): boolean {
  const { network, bluetooth } = getDeviceConfig(kind)
  return Boolean(network) && bluetooth !== 'binding'
}

export const isMonitorDevice = (kind: DeviceKindCode) => getDeviceConfig(kind).role === 'monitor'
export const isAidDevice = (kind: DeviceKindCode) => getDeviceConfig(kind).role === 'sleepAid'

/** Whether only a phone nearby can reach it. */
export const isOverBluetooth = (kind: DeviceKindCode) => getDeviceConfig(kind).reachedOver === 'bluetooth'
export const isOverDeviceServer = (kind: DeviceKindCode) => getDeviceConfig(kind).reachedOver === 'deviceServer'

export const isBleBind = (kind: DeviceKindCode) => getDeviceConfig(kind).bluetooth !== undefined

/** The sleep aids that a monitor can switch. */
export const supportDevice = (monitor: DeviceKindCode) => getDeviceConfig(monitor).supports ?? []
export const interConnectMatch = (monitor: DeviceKindCode, aid: DeviceKindCode) => supportDevice(monitor).includes(aid)
