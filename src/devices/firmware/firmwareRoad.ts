import type { Attempt } from '../attempt'

/** How a new firmware gets to a device. Leads the attempt to its end. */
export type FirmwareRoad = (attempt: Attempt, version: string) => Promise<void>
