import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'

/** How a new firmware gets to a device. Leads the attempt to its end. */
export type FirmwareUpdate = (attempt: Attempt, firmware: FirmwareUpgradeInfo) => Promise<void>
