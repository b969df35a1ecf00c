import { ref } from 'vue'
import type { Outcome } from '../../devices/capabilities/outcome'
import type { Setting } from '../../devices/capabilities/setting'
import { useHere } from '../../ui/lifetime'
import { usePageSnapshot } from '../usePageSnapshot'

const copy = <T>(value: T): T => JSON.parse(JSON.stringify(value))

/** Settings whose last save has failed. Server and lamp may hold different ones, so they are sent again, changed or not. */
const unsettled = new WeakSet<object>()

/** A setting on a page of its own: a copy that counts once it is saved. */
export function useSettingForm<T>(
  setting: Setting<T>,
  first: T,
  carryOut: (command: Promise<Outcome>) => Promise<boolean>,
) {
  const here = useHere()
  const form = ref(copy(setting.now ?? first))
  async function save() {
    unsettled.add(setting)
    const isSaved = await carryOut(setting.save(copy(form.value as T)))
    if (isSaved) unsettled.delete(setting)
    return isSaved
  }
  const { saveDataSnapshot, saveData, leave } = usePageSnapshot({ formData: () => form.value, save })

  /** Another phone may have set it since. What the user has already chosen here stays. */
  async function load() {
    const before = JSON.stringify(form.value)
    const told = await here(setting.load())
    if (!told) return void (setting.now || carryOut(Promise.resolve('failed')))
    if (JSON.stringify(form.value) !== before) return
    form.value = copy(told)
    saveDataSnapshot()
  }
  load()

  /** What has not changed is not sent again. `isKept`: it was saved before, and is more than what a new one begins with. */
  function saveChanges(isKept = true) {
    const isOld = JSON.stringify(form.value) === JSON.stringify(setting.now)
    return isKept && isOld && !unsettled.has(setting) ? leave() : saveData()
  }

  return { form, saveData, saveChanges }
}
