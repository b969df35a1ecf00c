import { ref, shallowRef, watch } from 'vue'
import { t } from '../../i18n'
import { refreshReminder, saveReminder } from '../../people/sleepReminder'
import { isSame } from '../../platform/same'
import type { TimeOfDay } from '../../platform/time/dateFormat'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { isFirstScreen } from '../../ui/navigation'
import { useLeave } from '../../ui/useLeave'
import { useLoading } from '../../ui/useLoading'
import { useLoginFromAddress } from '../../ui/useLoginFromAddress'

/** The page for the bedtime reminder. It is saved when the page is left. */
export function useReminderForm() {
  const store = useRoot()
  const isOn = ref(false)
  const time = shallowRef<TimeOfDay>(store.sleepReminder)
  /** What the user was shown first. */
  let before = { isOn: false, time: time.value }
  /** When the phone has opened this page directly, the reminder isn't loaded yet. */
  const { data: isKnown } = useLoading(async () => !isFirstScreen() || refreshReminder(), {
    explain: () => toast(t('login_fail')),
  })

  function read() {
    const { flag, hour, minute } = store.sleepReminder
    isOn.value = flag === 1
    time.value = { hour, minute }
    before = { isOn: isOn.value, time: time.value }
  }

  function save() {
    const isNewTime = !isSame(time.value, before.time)
    if (isOn.value === before.isOn && !isNewTime) return
    // A reminder that was only switched off keeps its time.
    const bedtime = isOn.value || isNewTime ? time.value : undefined
    return saveReminder(isOn.value, bedtime).then((saved) => saved ?? toast(t('login_fail')))
  }

  useLoginFromAddress()
  watch(isKnown, read)
  return { isKnown, isOn, time, ...useLeave(save) }
}
