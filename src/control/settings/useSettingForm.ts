import { ref } from 'vue'
import type { Outcome } from '../../devices/families/outcome'
import type { Setting } from '../../devices/families/setting'
import { useHere } from '../../ui/lifetime'
import { usePageSnapshot } from '../../ui/usePageSnapshot'

const copy = <T>(value: T): T => JSON.parse(JSON.stringify(value))

/** A setting on a page of its own: a copy that counts once it is saved. */
export function useSettingForm<T>(
  setting: Setting<T>,
  first: T,
  carryOut: (command: Promise<Outcome>) => Promise<boolean>,
) {
  const here = useHere()
  const form = ref(copy(setting.now ?? first))
  const { saveDataSnapshot, saveData } = usePageSnapshot({
    formData: () => form.value,
    save: () => carryOut(setting.save(copy(form.value as T))),
  })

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

  return { form, saveData }
}
