import { computed, ref, shallowRef, watch } from 'vue'
import type { Outcome } from '../../devices/capabilities/outcome'
import { hasRung, type Time, type Times } from '../../devices/capabilities/times'
import type { DeviceLink } from '../../devices/links/deviceLink'
import { keepTrying } from '../../platform/keepTrying'
import { timestamp } from '../../platform/time/clock'
import { onLeave, useTurns, wait } from '../../ui/lifetime'
import { showServerToast } from '../operationToast'
import type { useDevice } from '../useDevice'

/** Milliseconds between two updates of the switches: an alarm may ring while the list is open. */
const TICK = 3000
/** The first pause, in milliseconds, before a device is asked again for its list. */
const DEVICE_PAUSE = 2000
/** Longest time in milliseconds that an entry waits for its latest values before it opens. */
const OPENING = 1000

/** The last loaded entries of each device. They are shown until they have loaded again. */
const lastLoaded = new WeakMap<object, Time[]>()

/** The entry as it was just saved: an alarm that rings once hasn't rung yet. */
const renewed = <Entry extends Time>(entry: Entry): Entry => ({
  ...entry,
  since: entry.since === undefined ? undefined : timestamp(),
})

/** The latest values of an entry. One that was just added has no number before the list is loaded again. */
const findIn = <Entry extends Time>(entries: Entry[], { id, hour, minute, days }: Entry) =>
  [...entries]
    .reverse()
    .find((one) => (id === undefined ? one.hour === hour && one.minute === minute && one.days === days : one.id === id))

/**
 * Call this when a page saves or deletes an entry. The list then shows the change at once, also while it is loading
 * again. `now`: the entry after the change; missing if it is deleted.
 */
export async function noteChange(times: object, change: Promise<boolean>, { id }: Time, now?: Time) {
  const isDone = await change
  const entries = lastLoaded.get(times)
  if (!isDone || !entries) return isDone
  const changed = now ? [renewed(now)] : []
  const isNew = now && id === undefined
  const others = entries.flatMap((entry) => (entry.id === id ? changed : entry))
  lastLoaded.set(times, isNew ? [...entries, ...changed] : others)
  return isDone
}

/**
 * The alarms or timers of a device. `alone`: the page shows only them. Then an alert explains why they don't load, also
 * while the device is offline.
 *
 * It can't use `useLoading`: each change loads the list first, and an answer from before a change must not undo it.
 */
export function useTimes<Entry extends Time>(
  times: Times<Entry>,
  link: DeviceLink,
  carryOut: ReturnType<typeof useDevice>['carryOut'],
  alone: boolean,
) {
  /** `undefined` until they have loaded for the first time. */
  const list = shallowRef(lastLoaded.get(times) as Entry[] | undefined)
  const failed = ref(false)
  /** With a new turn, the answers to earlier requests don't count any more. */
  const beginTurn = useTurns()

  function show(newest: Entry[]) {
    list.value = newest
    lastLoaded.set(times, newest)
  }

  const now = ref(Date.now())
  const timer = setInterval(() => {
    now.value = Date.now()
  }, TICK)
  onLeave(() => clearInterval(timer))

  /** Says why the list doesn't load. Only after a request of the user, not each time that it is repeated. */
  let explainFailure: (() => unknown) | undefined

  async function read() {
    const isLatest = beginTurn()
    const loaded = await times.load()
    if (!isLatest()) return loaded
    failed.value = !loaded
    if (loaded) show(loaded)
    else explainFailure?.()
    explainFailure = undefined
    return loaded
  }
  function explain(isAsked: boolean) {
    if (!times.inDevice) showServerToast()
    // While the device is offline the bar at the top says so.
    else if (isAsked || link.state === 'connected') carryOut(Promise.resolve('failed'))
  }

  /** The number of changes that the user is waiting for. News that comes meanwhile is read after them. */
  let changing = 0
  let hasNews = false
  async function readNews() {
    hasNews = changing > 0
    return hasNews || Boolean(await read())
  }
  // A device that isn't connected can't answer. The list is loaded when it is connected again.
  const ofDevice = { pause: DEVICE_PAUSE, can: () => link.state === 'connected' }
  const reading = keepTrying(readNews, { onReturn: true, ...(times.inDevice && ofDevice) })
  onLeave(reading.stop)
  watch(() => times.news, reading.start)

  function load(isAsked = true) {
    // Without a list the page shows that it is loading.
    if (!list.value) failed.value = false
    explainFailure = () => explain(isAsked)
    return reading.start()
  }
  load(alone)

  /** Another phone may have changed the entry, so its latest values are loaded before it is changed. */
  async function withLatest(shown: Entry, change: (entry: Entry) => Promise<Outcome>): Promise<Outcome> {
    const entries = await read()
    if (!entries) return times.inDevice ? 'unconfirmed' : 'unsaved'
    const entry = findIn(entries, shown)
    return entry ? change(entry) : 'dropped'
  }

  /** `left`: what is in the list for this entry after the change. */
  async function change(shown: Entry, command: (entry: Entry) => Promise<Outcome>, left: () => Entry[]) {
    let { id } = shown
    changing++
    const done = await carryOut(
      withLatest(shown, (entry) => {
        id = entry.id
        return command(entry)
      }),
    )
    changing--
    if (done) {
      // An answer that still comes may be older than the change.
      beginTurn()
      show((list.value ?? []).flatMap((one) => (one.id === id ? left() : one)))
    }
    // The server may have stored a change that didn't reach the device.
    if (!done || hasNews) reading.start()
    return done
  }

  const isOn = (time: Time) => time.on && !hasRung(time, now.value)

  function turn(entry: Entry, on: boolean) {
    let turned = entry
    const command = (newest: Entry) => {
      turned = renewed({ ...newest, on })
      return times.turn ? times.turn(turned) : times.save(turned)
    }
    return change(entry, command, () => [turned])
  }

  const remove = (entry: Entry) => change(entry, times.remove, () => [])

  /** The entry as it is now, to be edited. Without an answer in time it is the one that the user sees. */
  async function latestOf(entry: Entry): Promise<Entry | undefined> {
    const entries = await Promise.race([read(), wait(OPENING)])
    return entries ? findIn(entries, entry) : entry
  }

  return { list: computed(() => list.value), failed, load, isOn, turn, remove, latestOf }
}
