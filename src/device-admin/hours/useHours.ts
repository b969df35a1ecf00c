import { computed, reactive, ref } from 'vue'
import { keepHours, recordingMinutes, workingHours } from '../../devices/bound/workingHours'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { t } from '../../i18n'
import { findAndroidLocationObstacle } from '../../platform/permissions'
import { isSame } from '../../platform/same'
import { api } from '../../platform/server/client'
import type { WorkingHours } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { explainAbsence } from '../../ui/alerts/deviceQuestions'
import { askForBluetooth } from '../../ui/alerts/phoneQuestions'
import { toast } from '../../ui/components/toast'
import { goBackByPhone, replace, useQuery } from '../../ui/navigation'
import { useLeave } from '../../ui/useLeave'

/** The limits for the recording hours of a clip-on monitor, in minutes. */
const SHORTEST = 180
const LONGEST = 960

const EVERY_DAY = 127

/** The recording hours of the clip-on monitor. They are saved when the page is left. */
export function useHours() {
  const store = useRoot()
  const { monitor } = getSleepAidAndMonitorDevice()
  const { fromWhere } = useQuery<{ fromWhere: string }>()

  const before = workingHours(monitor.deviceId)
  const hours = reactive({ ...before })
  /** The hours of the last try to save. Going back again with the same hours leaves without saving. */
  let tried: WorkingHours | undefined

  /**
   * Saves on the monitor first, then on the server, then on the phone, so that the phone shows only what both have
   * accepted.
   */
  async function send(hours: WorkingHours): Promise<'done' | 'serverAway' | 'monitorAway'> {
    if (!store.networkState) return 'serverAway'
    const controls = controlsOf(monitor)?.monitor
    if (!(await controls?.setHours?.(hours))) return 'monitorAway'
    const { deviceId, deviceName, deviceType } = monitor
    const saved = await api.setClipOnHours({ deviceId, deviceName, deviceType, ...hours, weekday: EVERY_DAY, flag: 1 })
    if (saved.ok) {
      keepHours(deviceId, hours)
      return 'done'
    }
    // The server and the screen keep the old hours, so the monitor gets them back, too.
    controls?.setHours?.(before)
    return 'serverAway'
  }

  async function save() {
    tried = { ...hours }
    const length = recordingMinutes(tried)
    if (length < SHORTEST || length > LONGEST) ask({ content: 'monitor_time_3' })
    else if (!store.bleEnable) askForBluetooth()
    else {
      const end = await send(tried)
      if (end === 'done') return true
      if (end === 'serverAway') toast(t('login_fail'))
      else explainAbsence(monitor.deviceType, await findAndroidLocationObstacle())
    }
    return false
  }

  const { leave, leaveAfter } = useLeave(
    () => (isSame(hours, before) || isSame(hours, tried) ? undefined : save()),
    () => (fromWhere === 'pinorMonitorGuide' ? replace('/index') : goBackByPhone()),
  )

  const edited = ref<'start' | 'end'>('start')
  const time = computed({
    get: () => ({ hour: hours[`${edited.value}Hour`], minute: hours[`${edited.value}Minute`] }),
    set({ hour, minute }) {
      hours[`${edited.value}Hour`] = hour
      hours[`${edited.value}Minute`] = minute
    },
  })
  return { hours, edited, time, leave, save: () => leaveAfter(save) }
}
