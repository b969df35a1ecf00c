import { ref } from 'vue'
import { api } from '../../platform/server/client'
import { type BoundDevice, workingHours as readHours, type WorkingHours } from '../../platform/server/deviceRecords'
import { local } from '../../platform/storage/local'
import type { TimeOfDay } from '../../platform/time/dateFormat'
import { getMonitorDuration } from '../../platform/time/spans'
import { MINUTES_PER_DAY } from '../../platform/time/units'
import { useRoot } from '../../store/root'

/** Valid until the user chooses other hours. */
export const DEFAULT_HOURS: WorkingHours = { startHour: 22, startMinute: 0, endHour: 7, endMinute: 0 }

const keyOf = (deviceId: string) => `pinorLetMonitor_${deviceId}`

const startOf = ({ startHour: hour, startMinute: minute }: WorkingHours) => ({ hour, minute })
const endOf = ({ endHour: hour, endMinute: minute }: WorkingHours) => ({ hour, minute })

/** Counts the changes, which makes `workingHours()` reactive. */
const changes = ref(0)

/** The hours in which a clip-on monitor records, as the user has set them. */
export function workingHours(deviceId: string): WorkingHours {
  void changes.value
  return readHours(local.get(keyOf(deviceId))) ?? DEFAULT_HOURS
}

/** The length of these hours in minutes; 0 if start and end are the same. */
export const recordingMinutes = (hours: WorkingHours) => getMonitorDuration(startOf(hours), endOf(hours))

export function keepHours(deviceId: string, { startHour, startMinute, endHour, endMinute }: WorkingHours) {
  local.set(keyOf(deviceId), { startHour, startMinute, endHour, endMinute })
  changes.value++
}

/** Loads the hours once after each login: another phone may have changed them, and has told the monitor. */
export async function fetchHours({ deviceId, deviceType }: BoundDevice) {
  const { hoursLoaded } = useRoot()
  if (hoursLoaded.includes(deviceId)) return
  const { value: before } = changes
  const answer = await api.clipOnHours({ deviceId, deviceType })
  if (!answer.ok) return
  hoursLoaded.push(deviceId)
  const [loaded] = answer.data
  // The user may have changed them since the request.
  if (loaded && changes.value === before) keepHours(deviceId, loaded)
}

/**
 * Whether the monitor records now. The first minute doesn't count, the last one does. Equal times mean day and night.
 */
export function recordsNow(deviceId: string, now = new Date()): boolean {
  const hours = workingHours(deviceId)
  /** From 1 to a whole day. */
  const minutesSinceStart = (time: TimeOfDay) => getMonitorDuration(startOf(hours), time) || MINUTES_PER_DAY
  const time = { hour: now.getHours(), minute: now.getMinutes() }
  return minutesSinceStart(time) <= minutesSinceStart(endOf(hours))
}
