import { ref } from 'vue'
import type { Outcome } from '../../devices/capabilities/outcome'
import type { Setting } from '../../devices/capabilities/setting'
import { isSame } from '../../platform/same'
import { useWhileOpen } from '../../ui/lifetime'
import { usePageSnapshot } from '../usePageSnapshot'

const copy = <T>(value: T): T => JSON.parse(JSON.stringify(value))

/** The value that was loaded, with those of its fields that the user has changed meanwhile. */
function withChanges<T>(loaded: T, before: T, now: T): T {
  if (isSame(before, now)) return loaded
  if (Array.isArray(now)) return now
  const changes = Object.entries(now as object).filter(([name, value]) => !isSame(value, before[name as keyof T]))
  return { ...loaded, ...Object.fromEntries(changes) }
}

/**
 * Settings whose last save has failed. The server and the lamp may differ, so they are sent again even if unchanged.
 */
const failedSaves = new WeakSet<object>()

/** The form of a setting's own page. It edits a copy until the user saves it. */
export function useSettingForm<T>(
  setting: Setting<T>,
  first: T,
  carryOut: (command: Promise<Outcome>) => Promise<boolean>,
) {
  const whileOpen = useWhileOpen()
  const before = copy(setting.current ?? first)
  const form = ref(copy(before))
  async function save() {
    // Until it has loaded, the form has default values, which must not replace the user's own.
    if (setting.current === undefined && !(await loaded) && !(await load())) return false
    failedSaves.add(setting)
    const isSaved = await carryOut(setting.save(copy(form.value as T)))
    if (isSaved) failedSaves.delete(setting)
    return isSaved
  }
  const { saveDataSnapshot, saveData, leave } = usePageSnapshot({ formData: () => form.value, save })

  /**
   * Loads the current setting, which another phone may have changed. Choices that the user has already made here stay.
   * Returns whether it is known.
   */
  async function load(): Promise<boolean> {
    const reported = await whileOpen(setting.load())
    if (!reported) return Boolean(setting.current) || carryOut(Promise.resolve('failed'))
    const now = copy(form.value as T)
    form.value = copy(reported)
    saveDataSnapshot()
    form.value = copy(withChanges(reported, before, now))
    return true
  }
  const loaded = load()

  /** Doesn't send an unchanged setting again. `isKept`: it was saved before. A new one is sent even if unchanged. */
  function saveChanges(isKept = true) {
    const isOld = isSame(form.value, setting.current)
    return isKept && isOld && !failedSaves.has(setting) ? leave() : saveData()
  }

  return { form, saveData, saveChanges }
}
