import { ref } from 'vue'
import { number } from '../../platform/read'
import { local } from '../../platform/storage/local'

const keyOf = (deviceId: string) => `bed_count_${deviceId}`

/** Counts the changes, which makes `getBedCount()` reactive. */
const changes = ref(0)

/** How many people share a two-sided bed: 2, 1, or 0 if unknown. It is the same for all users of the phone. */
export function getBedCount(deviceId: string): number {
  void changes.value
  return number(local.get(keyOf(deviceId))) ?? 0
}

export function setBedCount(deviceId: string, count: number) {
  local.set(keyOf(deviceId), count)
  changes.value++
}
