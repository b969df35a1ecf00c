/** Records of devices as the server sends them. Numbers may arrive as text. */

/** The newest firmware that the server offers for a kind. */
export interface FirmwareUpgradeInfo {
  devType: number | string
  /** "1.53": compared as a decimal number. */
  devVer: string
  url: string
  fileLen: number
  crcDes: number
  crcBin: number
  pKey?: string
  hashCode?: string
  /** The release notes, as markup. */
  descr?: string
  /** 1: the user can't decline it. */
  forcedVer?: number | string
  /** Three parts joined by ";". A part that differs from the device's own tells what the upgrade replaces. */
  ext?: string
}

/** A device as it is bound to an account. */
export interface ServerDevice {
  deviceId: string
  /** The serial number. */
  deviceName: string
  deviceType: number | string
  deviceVersion?: string | number
  /** "yyyy-MM-dd HH:mm:ss" */
  createTime?: string
  /** The user's side of a two-sided bed: 0 left, 1 right. */
  leftRight?: number | string
  snoreFlag?: number | string
  /** How strongly the motion bed answers to snoring, 0 to 2. */
  snInterveneLevel?: number | string
  wifiName?: string
  macAddr?: string
  /** Sensors found at binding: 1 on one side, 2 on both. */
  bedType?: number | string
  ext?: string
  deviceSingleORDouble?: 'single' | 'double'
}

/** Who sleeps where on a two-sided bed. */
export interface BedInfo {
  /** `useType`: how many people sleep in it; it counts only while `useTypeFlag` is 1. */
  deviceInfo?: { useTypeFlag: number | string; useType: number | string }
  bindInfo: { leftRight: number | string; wifiName: string; snoreFlag: number | string }[]
}

/** One side of a bed: 0 left, 1 right. */
export interface BedSide {
  deviceId: string
  deviceType: number
  leftRight: number
}

/** Who sleeps on a side; user 0 is nobody. */
export interface SideUser {
  userId: number | string
  avatar: string
  gender: number | string
}

export interface SceneRole {
  /** The user id where the phone holds the role. */
  deviceId: string
  deviceRole: 'monitor' | 'sleepAid'
  deviceType: number | string
  sceneId: number
  sceneSubId: number
}

/** Which devices work together at night. */
export interface SleepScene {
  sceneBase: { sceneId: number; devices?: SceneRole[] }
}

/** How a device helps its user to fall asleep. */
export interface SleepAidSettings {
  sceneId: number
  /** 1: stops once the user sleeps. */
  sleepAidingflag: number | string
  /** Minutes. */
  aidingTime: number | string
}
