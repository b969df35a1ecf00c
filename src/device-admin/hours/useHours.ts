import { computed, reactive, ref } from 'vue'
import { keepHours, workingHours, workLength } from '../../devices/bound/workingHours'
import { controlsOf } from '../../devices/families/controls'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { clockMode, timeStrWithMode } from '../../people/sleepReminder'
import { findLocationObstacle } from '../../platform/permissions'
import { api } from '../../platform/server/client'
import type { WorkingHours } from '../../platform/server/deviceRecords'
import { parseTimeText } from '../../platform/time/dateFormat'
import { ask } from '../../ui/alerts/ask'
import { explainAbsence } from '../../ui/alerts/deviceQuestions'
import { askForBluetooth } from '../../ui/alerts/phoneQuestions'
import { loading } from '../../ui/components/loading'
import { toast } from '../../ui/components/toast'
import { useHere } from '../../ui/lifetime'
import { goBackByPhone, replace, useQuery } from '../../ui/navigation'
import { useBackKey } from '../../ui/useBackKey'

/** Minutes in which a clip-on monitor may work a night. */
const SHORTEST = 180
const LONGEST = 960

const EVERY_DAY = 127

const shown = (hour: number, minute: number) => timeStrWithMode(hour, minute, clockMode())

/** The hours in which the clip-on monitor works. They are saved on the way out. */
export function useHours() {
  const here = useHere()
  const store = useRoot()
  const [, monitor] = getSleepAidAndMonitorDevice()
  const { fromWhere } = useQuery<{ fromWhere: string }>()
  const leave = () => (fromWhere === 'pinorMonitorGuide' ? replace('/index') : goBackByPhone())

  const before = workingHours(monitor.deviceId)
  const times = reactive({
    start: shown(before.startHour, before.startMinute),
    end: shown(before.endHour, before.endMinute),
  })
  const edited = ref<keyof typeof times>('start')
  let isSaving = false
  /** What could not be saved. Whoever goes back once more gives it up. */
  let refused = ''

  function chosen(): WorkingHours {
    const { hour: startHour = 0, minute: startMinute = 0 } = parseTimeText(times.start) ?? {}
    const { hour: endHour = 0, minute: endMinute = 0 } = parseTimeText(times.end) ?? {}
    return { startHour, startMinute, endHour, endMinute }
  }

  /** The monitor hears them first, then the server, then the phone: what this phone shows is what they agree on. */
  async function send(hours: WorkingHours): Promise<'done' | 'serverAway' | 'monitorAway'> {
    if (!store.networkState) return 'serverAway'
    if (!(await controlsOf(monitor)?.monitor?.setHours?.(hours))) return 'monitorAway'
    const { deviceId, deviceName, deviceType } = monitor
    const saved = await api.setClipOnHours({ deviceId, deviceName, deviceType, ...hours, weekday: EVERY_DAY, flag: 1 })
    if (!saved.ok) return 'serverAway'
    keepHours(deviceId, hours)
    return 'done'
  }

  async function save() {
    if (isSaving) return
    const hours = chosen()
    const length = workLength(hours)
    if (length < SHORTEST || length > LONGEST) return ask({ content: 'monitor_time_3' })
    if (!store.bleEnable) return askForBluetooth()
    isSaving = true
    loading.open()
    const end = await here(send(hours))
    loading.close()
    isSaving = false
    refused = JSON.stringify(hours)
    if (end === 'done') leave()
    else if (end === 'serverAway') toast(t('login_fail'))
    else explainAbsence(monitor.deviceType, await here(findLocationObstacle()))
  }

  /** Who has changed nothing doesn't need the monitor. */
  function goBack() {
    const hours = chosen()
    const isChanged = Object.entries(before).some(([name, value]) => hours[name as keyof WorkingHours] !== value)
    if (isChanged && JSON.stringify(hours) !== refused) save()
    else leave()
  }

  useBackKey(goBack)
  const time = computed({
    get: () => times[edited.value],
    set: (text: string) => {
      times[edited.value] = text
    },
  })
  return { times, edited, time, save, goBack }
}
