import { ref } from 'vue'
import { api } from '../../platform/server/client'
import { workingHours as hours, type WorkingHours } from '../../platform/server/deviceRecords'
import { local } from '../../platform/storage/local'
import type { BoundDevice } from '../kinds/boundDevice'
import { useRoot } from '../store/root'

/** Until its user chooses others. */
export const USUAL_HOURS: WorkingHours = { startHour: 22, startMinute: 0, endHour: 7, endMinute: 0 }
const DAY = 24 * 60

const keyOf = (deviceId: string) => `pinorLetMonitor_${deviceId}`

const startOf = ({ startHour, startMinute }: WorkingHours) => 60 * startHour + startMinute
const endOf = ({ endHour, endMinute }: WorkingHours) => 60 * endHour + endMinute

/** Grows with each change, for what stands on a screen. */
const changes = ref(0)

/** When a clip-on monitor works, as its user has set it. */
export function workingHours(deviceId: string): WorkingHours {
  void changes.value
  return hours(local.get(keyOf(deviceId))) ?? USUAL_HOURS
}

/** Minutes of work a night; none where it ends as it begins. */
export const workLength = (hours: WorkingHours) => (endOf(hours) - startOf(hours) + DAY) % DAY

export function keepHours(deviceId: string, { startHour, startMinute, endHour, endMinute }: WorkingHours) {
  local.set(keyOf(deviceId), { startHour, startMinute, endHour, endMinute })
  changes.value++
}

/** Another phone may have set them. What is known here counts until after the next login. */
export async function fetchHours({ deviceId, deviceType }: BoundDevice) {
  const store = useRoot()
  const before = local.get(keyOf(deviceId))
  if (before && !store.firstLogin) return
  const answer = await api.clipOnHours({ deviceId, deviceType })
  if (!answer.ok) return
  store.firstLogin = false
  const [told] = answer.data
  // Their user may have set others meanwhile.
  if (told && JSON.stringify(local.get(keyOf(deviceId))) === JSON.stringify(before)) keepHours(deviceId, told)
}

/** Its first minute doesn't count yet, its last one does. The same time twice means day and night. */
export function isAtWork(deviceId: string, now = new Date()): boolean {
  const set = workingHours(deviceId)
  /** Minutes since the start, from 1 to a whole day. */
  const since = (minute: number) => ((minute - startOf(set) + DAY - 1) % DAY) + 1
  return since(60 * now.getHours() + now.getMinutes()) <= since(endOf(set))
}
