import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'

/** Updates a device. It ends the attempt with its result. */
export type FirmwareUpdate = (attempt: Attempt, firmware: FirmwareUpgradeInfo) => Promise<void>
