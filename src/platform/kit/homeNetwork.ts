import { id, number, record } from '../read'
import type { Operation, Readers } from './operation'

/** Looks for a device in the network that the phone is in: `tallorTcpNative`. */
export interface HomeSearch {
  sendMulticast(group: string, port: string, name: string, kind: number, found: (answer: unknown) => void): void
}
export const foundAtHome = record({ status: number, data: record({ ip: id }) })

/** The login at the device itself. */
export interface TallorCommonLan {
  loginByUser: Operation<{ deviceType: number; userId: number; language: 1 }>
}

/** The former aroma lamp on Wi-Fi, which a phone in the same network speaks to. Spelt so. */
export interface AromaLanApi {
  /** The version times 100. */
  getSystemInfo: Operation<object, { currentVersion?: number }>
  /** `upgradeStatus` 0: it does nothing. `seek`: percent. */
  getUpgradeProgress: Operation<object, { upgradeStatus: number; seek: number }>
  uploadFirewareSummery: Operation<{ currenVersion: number; newVersion: number; updateType: number; fileUrl: string }>
}

export const homeLamp: Readers<AromaLanApi> = {
  getSystemInfo: record({}, { currentVersion: number }),
  getUpgradeProgress: record({ upgradeStatus: number, seek: 0 }),
}
