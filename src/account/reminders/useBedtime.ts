import { computed, ref, shallowRef } from 'vue'
import { t } from '../../i18n'
import { refreshReminder, saveReminder } from '../../people/sleepReminder'
import { type TimeOfDay, timeStrWithMode } from '../../platform/time/dateFormat'
import { clockMode } from '../../store/clockMode'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'

/** The bedtime reminder. Its switch and its time show only what the server has saved. */
export function useBedtime() {
  const store = useRoot()
  const isOn = computed(() => store.sleepReminder.flag === 1)
  /** The last bedtime. It is kept while the reminder is off. */
  const bedtime = shallowRef<TimeOfDay>(store.sleepReminder)
  const text = computed(() => timeStrWithMode(bedtime.value.hour, bedtime.value.minute, clockMode()))
  const choosing = ref(false)
  const draft = shallowRef(bedtime.value)

  refreshReminder().then((fresh) => {
    if (fresh) bedtime.value = store.sleepReminder
  })

  async function save(on: boolean, newBedtime?: TimeOfDay) {
    const saved = await saveReminder(on, newBedtime)
    if (saved) bedtime.value = saved
    else toast(t('login_fail'))
    return Boolean(saved)
  }

  function choose() {
    draft.value = bedtime.value
    choosing.value = true
  }

  return {
    isOn,
    text,
    choosing,
    draft,
    choose,
    turn: (on: boolean) => save(on),
    takeOver: () => save(true, draft.value),
  }
}
