import { ref } from 'vue'
import { t } from '../../i18n'
import { clockMode, refreshReminder, saveReminder, timeStrWithMode } from '../../people/sleepReminder'
import { parseTimeText } from '../../platform/time/dateFormat'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { isFirstScreen } from '../../ui/navigation'
import { useEntrance } from '../../ui/useEntrance'
import { useLeave } from '../../ui/useLeave'

/** The page for the bedtime reminder. It is saved when the page is left. */
export function useReminderForm() {
  const store = useRoot()
  const isOn = ref(false)
  const time = ref('')
  /** What the user was shown first. */
  let before = { isOn: false, time: '' }
  /** When the phone has opened this page directly, the reminder isn't loaded yet. */
  const isKnown = ref(!isFirstScreen())

  function read() {
    const { flag, hour, minute } = store.sleepReminder
    isOn.value = flag === 1
    time.value = timeStrWithMode(hour, minute, clockMode())
    before = { isOn: isOn.value, time: time.value }
  }

  async function ask() {
    isKnown.value = await refreshReminder()
    if (isKnown.value) read()
    else toast(t('login_fail'))
  }

  function save() {
    const isNewTime = time.value !== before.time
    if (isOn.value === before.isOn && !isNewTime) return
    // A reminder that was only switched off keeps its time.
    const bedtime = isOn.value || isNewTime ? parseTimeText(time.value) : undefined
    return saveReminder(isOn.value, bedtime).then((saved) => saved ?? toast(t('login_fail')))
  }

  useEntrance()
  read()
  if (!isKnown.value) ask()
  return { isKnown, isOn, time, ...useLeave(save) }
}
