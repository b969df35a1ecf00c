import type { ServerDevice } from '../../platform/server/deviceRecords'

/** A device of the user. */
export type BoundDevice = ServerDevice
