import { id, listOf, number, oneOf, type Read, type Reader, record, text } from '../read'
import { nickname } from './records'

/** Records of devices, as the server sends them. */

/** Text or number, as the server sends it: it is passed on to the device unchanged. */
const checksum = (given: unknown) => (typeof given === 'string' || typeof given === 'number' ? given : 0)
export type Checksum = ReturnType<typeof checksum>

/** The newest firmware that the server offers for a kind. */
const firmware = record(
  {
    devType: number,
    /** "1.53": compared as a decimal number. */
    devVer: id,
    url: '',
    fileLen: 0,
    crcDes: checksum,
    crcBin: checksum,
  },
  {
    pKey: text,
    hashCode: text,
    /** The release notes, as markup. */
    descr: text,
    /** 1: the user can't decline it. */
    forcedVer: number,
    /** Three parts joined by ";". Those that differ from the device's own `ext` are what the upgrade replaces. */
    ext: text,
  },
)
export const firmwares = listOf(firmware)
export type FirmwareUpgradeInfo = Read<typeof firmware>

/** A device as it is bound to an account. `deviceName` and `deviceType` together identify it. */
export const device = record(
  {
    deviceId: id,
    /** The serial number. */
    deviceName: '',
    deviceType: number,
  },
  {
    deviceVersion: text,
    /** "yyyy-MM-dd HH:mm:ss" */
    createTime: text,
    /** The user's side of a two-sided bed: 0 left, 1 right. */
    leftRight: number,
    snoreFlag: number,
    /** How strongly the motion bed reacts to snoring, 0 to 2. */
    snInterveneLevel: number,
    wifiName: text,
    macAddr: text,
    /** Sensors found at binding: 1 on one side, 2 on both. */
    bedType: number,
    ext: text,
    deviceSingleORDouble: oneOf('single', 'double'),
    /** The newest firmware for its kind. The app adds it, not the server. */
    upgradeInfo: firmware,
  },
)
export type BoundDevice = Read<typeof device>

/** The user's devices. Entries without their data don't mean that the user has none. */
export const devices: Reader<BoundDevice[]> = (given) => {
  const read = listOf(device)(given)
  const isEmpty = Array.isArray(given) && !given.length
  return read?.length || isEmpty ? read : undefined
}

/** A category of products. The first entry of a product's `deviceTypeList` is its kind. */
export const deviceCategory = record({
  name: '',
  deviceList: listOf(record({ name: '', imageUrl: '', deviceTypeList: listOf(number) })),
})
export type DeviceCategory = Read<typeof deviceCategory>

/** The sides of a bed that are in use, and how many people sleep in it. */
export const bed = record(
  {
    bindInfo: listOf(record({ leftRight: number, wifiName: '', snoreFlag: 0 })),
  },
  {
    /** `useType`: the number of people. It only counts if `useTypeFlag` is set. */
    deviceInfo: record({ useTypeFlag: false, useType: 1 }),
  },
)

/** One side of a bed: 0 left, 1 right. */
export interface BedSide {
  deviceId: string
  deviceType: number
  leftRight: number
}

/** The user of one side of a bed. `userId` 0: the side is free. */
export const sideUser = record({ userId: 0, nickname, avatar: '', gender: 0 })
export type SideUser = Read<typeof sideUser>

const role = record({
  /** The user's id if the phone has this role. */
  deviceId: '',
  deviceRole: oneOf('monitor', 'sleepAid'),
  deviceType: number,
  sceneId: 0,
  sceneSubId: 0,
})
export type SceneRole = Read<typeof role>

/** Which devices work together at night. */
export const scene = record({ sceneBase: record({ sceneId: 0, devices: listOf(role) }) })
export type SleepScene = Read<typeof scene>

/** After a change the server may answer without the scenes. */
export const changedScenes: Reader<SleepScene[] | null> = (given) =>
  Array.isArray(given) ? listOf(scene)(given) : null

/** The sleep aid settings of a device. */
export const sleepAid = record(
  {
    sceneId: number,
    /** 1: it stops once the user sleeps. */
    sleepAidingflag: 0,
  },
  {
    /** Minutes. */
    aidingTime: number,
  },
)

/** The hours in which a clip-on monitor records. */
export const workingHours = record({ startHour: number, startMinute: number, endHour: number, endMinute: number })
export type WorkingHours = Read<typeof workingHours>
