import { number, record } from '../../platform/read'
import { local } from '../../platform/storage/local'

const hours = record({ startHour: number, startMinute: number, endHour: number, endMinute: number })

const USUAL = { startHour: 22, startMinute: 0, endHour: 7, endMinute: 0 }
const DAY = 24 * 60

/** When a clip-on monitor works, as its user has set it. */
export const workingHours = (deviceId: string) => hours(local.get(`pinorLetMonitor_${deviceId}`)) ?? USUAL

/** Its first minute doesn't count yet, its last one does. The same time twice means day and night. */
export function isAtWork(deviceId: string, now = new Date()): boolean {
  const { startHour, startMinute, endHour, endMinute } = workingHours(deviceId)
  const start = 60 * startHour + startMinute
  /** Minutes since the start, from 1 to a whole day. */
  const since = (minute: number) => ((minute - start + DAY - 1) % DAY) + 1
  return since(60 * now.getHours() + now.getMinutes()) <= since(60 * endHour + endMinute)
}
