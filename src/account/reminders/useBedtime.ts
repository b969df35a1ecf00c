import { computed, ref, shallowRef } from 'vue'
import { t } from '../../i18n'
import { type Bedtime, clockMode, refreshReminder, saveReminder, timeStrWithMode } from '../../people/sleepReminder'
import { parseTimeText } from '../../platform/time/dateFormat'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'

/** The bedtime reminder. Its switch and its time show only what the server has saved. */
export function useBedtime() {
  const store = useRoot()
  const isOn = computed(() => store.sleepReminder.flag === 1)
  /** The last bedtime. It is kept while the reminder is off. */
  const bedtime = shallowRef<Bedtime>(store.sleepReminder)
  const text = computed(() => timeStrWithMode(bedtime.value.hour, bedtime.value.minute, clockMode()))
  const choosing = ref(false)
  const draft = ref('')

  refreshReminder().then((fresh) => {
    if (fresh) bedtime.value = store.sleepReminder
  })

  async function save(on: boolean, newBedtime?: Bedtime) {
    const saved = await saveReminder(on, newBedtime)
    if (saved) bedtime.value = saved
    else toast(t('login_fail'))
    return Boolean(saved)
  }

  function choose() {
    draft.value = text.value
    choosing.value = true
  }

  return {
    isOn,
    text,
    choosing,
    draft,
    choose,
    turn: (on: boolean) => save(on),
    takeOver: () => save(true, parseTimeText(draft.value) ?? bedtime.value),
  }
}
