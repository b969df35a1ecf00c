import { number } from '../../platform/read'
import { local } from '../../platform/storage/local'

const keyOf = (deviceId: string) => `bed_count_${deviceId}`

/** How many people share a two-sided bed: 2, 1, or 0 if unknown. It is the same for all users of the phone. */
export const getBedCount = (deviceId: string) => number(local.get(keyOf(deviceId))) ?? 0
export const setBedCount = (deviceId: string, count: number) => local.set(keyOf(deviceId), count)
