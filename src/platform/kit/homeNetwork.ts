import { id, number, record } from '../read'
import type { FinalOperation, Operation, Readers } from './operation'

/** Searches for a device in the phone's network: `tallorTcpNative`. */
export interface HomeSearch {
  sendMulticast(group: string, port: string, name: string, kind: number, found: (answer: unknown) => void): void
}
export const foundInNetwork = record({ status: number, data: record({ ip: id }) })

/** Logs in to the device itself, not to the device server. */
export interface TallorCommonLan {
  loginByUser: Operation<{ deviceType: number; userId: number; language: 1 }>
}

/** The older aroma lamp on Wi-Fi, which a phone in the same network can reach. Odd spellings are the kit's. */
export interface AromaLanApi {
  /** The version times 100. */
  getSystemInfo: Operation<object, { currentVersion?: number }>
  /** `upgradeStatus` 0: no upgrade is running. `seek`: percent. */
  getUpgradeProgress: Operation<object, { upgradeStatus: number; seek: number }>
  uploadFirewareSummery: FinalOperation<{
    currenVersion: number
    newVersion: number
    updateType: number
    fileUrl: string
  }>
}

export const homeLamp: Readers<AromaLanApi> = {
  getSystemInfo: record({}, { currentVersion: number }),
  getUpgradeProgress: record({ upgradeStatus: number, seek: 0 }),
}
