import { computed, reactive, ref, shallowRef } from 'vue'
import type { Outcome } from '../../devices/capabilities/outcome'
import type { Time, Times } from '../../devices/capabilities/times'
import type { DeviceLink } from '../../devices/links/deviceLink'
import { t } from '../../i18n'
import { timestamp } from '../../platform/time/clock'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'
import type { useDevice } from '../useDevice'
import { hasRung } from './alarmTimes'

/** Milliseconds between two updates of the switches: an alarm may ring while the list is open. */
const TICK = 3000

/** The last loaded entries of each device. They are shown until they have loaded again. */
const lastLoaded = new WeakMap<object, Time[]>()

/**
 * The alarms or timers of a device. `isAsked`: the page shows only them. Then an alert explains why they don't load,
 * also while the device is offline.
 */
export function useTimes<Entry extends Time>(
  times: Times<Entry>,
  link: DeviceLink,
  carryOut: ReturnType<typeof useDevice>['carryOut'],
  isAsked: boolean,
) {
  /** `undefined` until they have loaded for the first time. */
  const list = shallowRef(lastLoaded.get(times)?.map((entry) => reactive(entry) as Entry))
  const failed = ref(false)
  const latest = useLatest()

  function show(newest: Entry[]) {
    list.value = newest.map((entry) => reactive(entry) as Entry)
    lastLoaded.set(times, newest)
  }

  const now = ref(Date.now())
  const timer = setInterval(() => {
    now.value = Date.now()
  }, TICK)
  onLeave(() => clearInterval(timer))

  let reading = false
  async function read(explain: () => unknown) {
    reading = true
    await latest(times.load(), (loaded) => {
      reading = false
      failed.value = !loaded
      if (loaded) show(loaded)
      else explain()
    })
  }
  function explain(isAsked: boolean) {
    if (!times.inDevice) toast(t('login_fail'))
    // While the device is offline the bar at the top says so.
    else if (isAsked || link.state === 'connected') carryOut(Promise.resolve('failed'))
  }
  const load = (isAsked = true) => read(() => explain(isAsked))
  load(isAsked)

  /** The server may have stored a change that didn't reach the device, so a failure reads the list again. */
  async function change(command: Promise<Outcome>) {
    const done = await carryOut(command)
    if (!done) read(() => undefined)
    return done
  }

  const isOn = (time: Time) => time.on && !hasRung(time, now.value)

  async function turn(entry: Entry, on: boolean) {
    // The entry may have changed, or have been deleted.
    if (reading) return false
    const changed = { ...entry, on, since: entry.since === undefined ? undefined : timestamp() }
    const done = await change(times.turn ? times.turn(changed) : times.save(changed))
    if (done) Object.assign(entry, changed)
    return done
  }

  async function remove(entry: Entry) {
    if (await change(times.remove(entry))) show((list.value ?? []).filter((other) => other !== entry))
  }

  return { list: computed(() => list.value), failed, load, isOn, turn, remove }
}
