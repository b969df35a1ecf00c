import { computed, reactive, ref } from 'vue'
import { keepHours, recordingMinutes, workingHours } from '../../devices/bound/workingHours'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { t } from '../../i18n'
import { findNearbyObstacle } from '../../platform/permissions'
import { api } from '../../platform/server/client'
import type { WorkingHours } from '../../platform/server/deviceRecords'
import type { TimeOfDay } from '../../platform/time/dateFormat'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { explainAbsence } from '../../ui/alerts/deviceQuestions'
import { askForBluetooth } from '../../ui/alerts/phoneQuestions'
import { loading } from '../../ui/components/loading'
import { toast } from '../../ui/components/toast'
import { useWhileOpen } from '../../ui/lifetime'
import { goBackByPhone, replace, useQuery } from '../../ui/navigation'
import { useBackKey } from '../../ui/useBackKey'

/** The limits for the recording hours of a clip-on monitor, in minutes. */
const SHORTEST = 180
const LONGEST = 960

const EVERY_DAY = 127

/** The recording hours of the clip-on monitor. They are saved when the page is left. */
export function useHours() {
  const whileOpen = useWhileOpen()
  const store = useRoot()
  const [, monitor] = getSleepAidAndMonitorDevice()
  const { fromWhere } = useQuery<{ fromWhere: string }>()
  const leave = () => (fromWhere === 'pinorMonitorGuide' ? replace('/index') : goBackByPhone())

  const before = workingHours(monitor.deviceId)
  const times = reactive({
    start: { hour: before.startHour, minute: before.startMinute },
    end: { hour: before.endHour, minute: before.endMinute },
  })
  const edited = ref<keyof typeof times>('start')
  let isSaving = false
  /** The hours of the last try to save. Going back again with the same hours leaves without saving. */
  let tried = ''

  const chosen = (): WorkingHours => ({
    startHour: times.start.hour,
    startMinute: times.start.minute,
    endHour: times.end.hour,
    endMinute: times.end.minute,
  })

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
    if (isSaving) return
    const hours = chosen()
    tried = JSON.stringify(hours)
    const length = recordingMinutes(hours)
    if (length < SHORTEST || length > LONGEST) return ask({ content: 'monitor_time_3' })
    if (!store.bleEnable) return askForBluetooth()
    isSaving = true
    loading.open()
    const end = await whileOpen(send(hours))
    loading.close()
    isSaving = false
    if (end === 'done') leave()
    else if (end === 'serverAway') toast(t('login_fail'))
    else explainAbsence(monitor.deviceType, await whileOpen(findNearbyObstacle()))
  }

  /** Saves before leaving only if the hours were changed. */
  function goBack() {
    const hours = chosen()
    const isChanged = Object.entries(before).some(([name, value]) => hours[name as keyof WorkingHours] !== value)
    if (isChanged && JSON.stringify(hours) !== tried) save()
    else leave()
  }

  useBackKey(goBack)
  const time = computed({
    get: () => times[edited.value],
    set: (turned: TimeOfDay) => {
      times[edited.value] = turned
    },
  })
  return { times, edited, time, save, goBack }
}
