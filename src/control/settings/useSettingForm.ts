import { ref } from 'vue'
import type { Outcome } from '../../devices/capabilities/outcome'
import type { Setting } from '../../devices/capabilities/setting'
import { useHere } from '../../ui/lifetime'
import { usePageSnapshot } from '../usePageSnapshot'

const copy = <T>(value: T): T => JSON.parse(JSON.stringify(value))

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
  const here = useHere()
  const form = ref(copy(setting.current ?? first))
  async function save() {
    failedSaves.add(setting)
    const isSaved = await carryOut(setting.save(copy(form.value as T)))
    if (isSaved) failedSaves.delete(setting)
    return isSaved
  }
  const { saveDataSnapshot, saveData, leave } = usePageSnapshot({ formData: () => form.value, save })

  /**
   * Loads the current setting, which another phone may have changed. Choices that the user has already made here stay.
   */
  async function load() {
    const before = JSON.stringify(form.value)
    const told = await here(setting.load())
    if (!told) return void (setting.current || carryOut(Promise.resolve('failed')))
    if (JSON.stringify(form.value) !== before) return
    form.value = copy(told)
    saveDataSnapshot()
  }
  load()

  /** Doesn't send an unchanged setting again. `isKept`: it was saved before. A new one is sent even if unchanged. */
  function saveChanges(isKept = true) {
    const isOld = JSON.stringify(form.value) === JSON.stringify(setting.current)
    return isKept && isOld && !failedSaves.has(setting) ? leave() : saveData()
  }

  return { form, saveData, saveChanges }
}
