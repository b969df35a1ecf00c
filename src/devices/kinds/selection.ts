import type { BoundDevice } from '../../platform/server/deviceRecords'
import * as codes from './codes'
import type { KindConfig } from './deviceConfig'
import { getDeviceConfig, isAidDevice, isMonitorDevice, kinds } from './registry'

/** Former kinds have no name. */
const isListed = ({ name, ownName, unlisted }: KindConfig) => Boolean(name ?? ownName) && !unlisted

/** These kinds, and all others that the app supports and lists. So a new kind can't be forgotten here. */
const withOthers = (role: KindConfig['role'], first: codes.DeviceKindCode[]) => [
  ...new Set([...first, ...kinds.filter((kind) => kind.role === role && isListed(kind)).map(({ code }) => code)]),
]

/** The order of monitors on all screens. Newer kinds follow. */
export const monitorTypeList = withOthers('monitor', [
  codes.DEVICE_TYPE_K650TVS2,
  codes.DEVICE_TYPE_K650TVS3,
  codes.DEVICE_TYPE_K650T2,
  codes.DEVICE_TYPE_R600,
  codes.DEVICE_TYPE_W540A,
  codes.DEVICE_TYPE_TULME2T,
  codes.DEVICE_TYPE_TULME,
  codes.DEVICE_TYPE_TULME2,
  codes.DEVICE_TYPE_R645W,
  codes.DEVICE_TYPE_KM350,
  codes.DEVICE_TYPE_W672M,
  codes.DEVICE_TYPE_W318T,
  codes.DEVICE_TYPE_W319T,
  codes.DEVICE_TYPE_W319T_MATTRESS,
  codes.DEVICE_TYPE_FJR350,
])

/** The order of sleep aids on all screens. Newer kinds follow. */
export const aidTypeList = withOthers('sleepAid', [
  codes.DEVICE_TYPE_QL461E,
  codes.DEVICE_TYPE_QL461A,
  codes.DEVICE_TYPE_QL471A,
  codes.DEVICE_TYPE_VEY2_B,
  codes.DEVICE_TYPE_TD650W,
  codes.DEVICE_TYPE_TD640B,
  codes.DEVICE_TYPE_VEY_RVW,
  codes.DEVICE_TYPE_VEY_RVB,
  codes.DEVICE_TYPE_VEY_RVB_7,
])

const firstOfEach = (kinds: codes.DeviceKindCode[], devices: BoundDevice[]) =>
  kinds.flatMap((kind) => devices.find(({ deviceType }) => deviceType === kind) ?? [])

/** One device of each kind, in the order of display. */
export const sortedMonitorDeviceList = (devices: BoundDevice[]) => firstOfEach(monitorTypeList, devices)
export const sortedAidDeviceList = (devices: BoundDevice[]) => firstOfEach(aidTypeList, devices)

/** The main monitor can only be chosen among monitors of different kinds. */
export const hasRival = ({ deviceType }: BoundDevice, devices: BoundDevice[]) =>
  isMonitorDevice(deviceType) &&
  devices.some((other) => other.deviceType !== deviceType && isMonitorDevice(other.deviceType))

export const hasAidDevice = (devices: BoundDevice[]) => devices.some(({ deviceType }) => isAidDevice(deviceType))

/** Whether one of them is a monitor for which the home page shows sample reports. */
export const hasMonitorDevice = (devices: BoundDevice[]) =>
  devices.some(({ deviceType }) => isMonitorDevice(deviceType) && !getDeviceConfig(deviceType).lacksSamples)

/**
 * Whether the home page asks for the Bluetooth permission before it connects. Fewer kinds than `isBleBind` names:
 * the home page reaches mattresses, beds and Wi-Fi lamps over the device server.
 */
export const hasBleDevice = (devices: BoundDevice[]) =>
  devices.some(({ deviceType }) => getDeviceConfig(deviceType).bluetooth === 'home')
