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

/** A look at the clock, for alarms that ring while somebody watches. */
const TICK = 3000

/** As devices told them last. They are shown again until a device has told anew. */
const known = new WeakMap<object, Time[]>()

/** The times of a device, as they are kept now. `isAsked`: its user has come for nothing else. */
export function useTimes<Entry extends Time>(
  times: Times<Entry>,
  link: DeviceLink,
  carryOut: ReturnType<typeof useDevice>['carryOut'],
  isAsked: boolean,
) {
  /** Nothing before the first answer. */
  const list = shallowRef(known.get(times)?.map((entry) => reactive(entry) as Entry))
  const failed = ref(false)
  const latest = useLatest()

  function show(newest: Entry[]) {
    list.value = newest.map((entry) => reactive(entry) as Entry)
    known.set(times, newest)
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
    // The line above the page says whether it is away.
    else if (isAsked || link.state === 'connected') carryOut(Promise.resolve('failed'))
  }
  const load = (isAsked = true) => read(() => explain(isAsked))
  load(isAsked)

  /** What the device couldn't be told may have been kept for it all the same. Its user has read why not. */
  async function change(command: Promise<Outcome>) {
    const done = await carryOut(command)
    if (!done) read(() => undefined)
    return done
  }

  const isOn = (time: Time) => time.on && !hasRung(time, now.value)

  async function turn(entry: Entry, on: boolean) {
    // It may have changed or gone meanwhile.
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
