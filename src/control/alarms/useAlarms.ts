import { computed, reactive, ref } from 'vue'
import type { Alarm, Alarms } from '../../devices/families/alarms'
import { t } from '../../i18n'
import { timestamp } from '../../platform/time/clock'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'
import type { useDevice } from '../useDevice'
import { hasRung } from './alarmTimes'

/** A look at the clock, for alarms that ring while somebody watches. */
const TICK = 3000

/** As devices told them last. They are shown again until a device has told anew. */
const known = new WeakMap<Alarms, Alarm[]>()

/** The alarms of a lamp, as they are kept now. */
export function useAlarms(alarms: Alarms, carryOut: ReturnType<typeof useDevice>['carryOut']) {
  /** Nothing before the first answer. */
  const list = ref(known.get(alarms))
  const failed = ref(false)
  const latest = useLatest()

  function show(newest: Alarm[]) {
    list.value = newest
    known.set(alarms, newest)
  }

  const now = ref(Date.now())
  const timer = setInterval(() => {
    now.value = Date.now()
  }, TICK)
  onLeave(() => clearInterval(timer))

  let reading = false
  function load() {
    reading = true
    return latest(alarms.load(), (loaded) => {
      reading = false
      failed.value = !loaded
      if (loaded) show(loaded)
      else toast(t('login_fail'))
    })
  }
  load()

  /** What the device couldn't be told may have been kept for it all the same. */
  async function change(command: ReturnType<Alarms['save']>) {
    const done = await carryOut(command)
    if (!done) load()
    return done
  }

  const isOn = (alarm: Alarm) => alarm.on && !hasRung(alarm, now.value)

  async function turn(alarm: Alarm, on: boolean) {
    // It may have changed or gone meanwhile.
    if (reading) return false
    const changed = reactive({ ...alarm, on, since: alarm.since === undefined ? undefined : timestamp() })
    const done = await change(alarms.turn ? alarms.turn(changed) : alarms.save(changed))
    if (done) Object.assign(alarm, changed)
    return done
  }

  async function remove(alarm: Alarm) {
    if (await change(alarms.remove(alarm))) show((list.value ?? []).filter((other) => other !== alarm))
  }

  return { list: computed(() => list.value), failed, load, isOn, turn, remove }
}
