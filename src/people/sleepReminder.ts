import { t } from '../i18n'
import { onForegroundChange, phone } from '../platform/bridge/phone'
import { keepTrying } from '../platform/keepTrying'
import { api } from '../platform/server/client'
import type { SleepReminderRecord } from '../platform/server/records'
import { timestamp } from '../platform/time/clock'
import { type TimeOfDay, timeStrWithMode } from '../platform/time/dateFormat'
import { clockMode } from '../store/clockMode'
import { useRoot } from '../store/root'

/** What the picker offers while there is no reminder. */
const USUAL_BEDTIME: TimeOfDay = { hour: 22, minute: 0 }

/** Epoch seconds at which the clock shows this time next, after `earliest`. The minute of `earliest` still counts. */
export function nextReminderTimestamp(hour: number, minute: number, earliest = timestamp()): number {
  const next = new Date(earliest * 1000)
  next.setHours(hour, minute)
  // Not 24 hours later: the clocks may change tonight.
  if (next.getTime() < earliest * 1000) next.setDate(next.getDate() + 1)
  return next.getTime() / 1000
}

/** The phone's notice comes so many seconds before bedtime. */
const NOTICE_AHEAD = 300

/** Replaces the phone's notice of the next bedtime. A reminder that is switched off only removes it. */
function schedule({ flag, hour, minute }: SleepReminderRecord, earliest = timestamp()) {
  const next = flag ? nextReminderTimestamp(hour, minute, earliest) : undefined
  useRoot().nextBedtime = next
  phone.tell('push/removeAllLocal')
  if (!next) return
  phone.tell('push/addLocal', {
    title: t('notify_sleep_remind_title'),
    message: t('notify_sleep_remind_msg', { value: timeStrWithMode(hour, minute, clockMode()) }),
    timestamp: next - NOTICE_AHEAD,
  })
}

/** Whether the notice has come already, or the clock will show another time then, for example after a flight. */
function isOutdated() {
  const { nextBedtime, sleepReminder } = useRoot()
  if (!nextBedtime) return false
  const next = new Date(nextBedtime * 1000)
  const isThen = next.getHours() === sleepReminder.hour && next.getMinutes() === sleepReminder.minute
  return !isThen || nextBedtime - NOTICE_AHEAD <= timestamp()
}

let loading: ReturnType<typeof keepTrying> | undefined

/** The phone knows only one bedtime. The next one is planned when the user leaves the app or comes back. */
onForegroundChange((isHere) => {
  if (!isOutdated()) return
  schedule(useRoot().sleepReminder, timestamp() + NOTICE_AHEAD)
  // Another phone may have changed the bedtime since.
  if (isHere) loading?.start()
})

/** Counts the changes of the bedtime, to drop answers to requests from before the last one. */
let changes = 0

/**
 * Loads the bedtime, and schedules its notice. Tells whether the server has answered, and with a bedtime to take over.
 */
async function load() {
  const before = changes
  const answer = await api.getSleepRemindTime()
  const reminder = answer.ok && answer.data.remind
  if (!reminder || before !== changes) return { hasAnswered: answer.ok, isNew: false }
  useRoot().sleepReminder = reminder
  schedule(reminder)
  return { hasAnswered: true, isNew: true }
}

/** Loads the bedtime from the server, and schedules its notice. Returns false if there was none to load. */
export const refreshReminder = async () => (await load()).isNew

/** For the user who has just logged in: loads the bedtime, again and again if the server doesn't answer. */
export function startReminder() {
  loading?.stop()
  loading = keepTrying(async () => (await load()).hasAnswered)
  return loading.start()
}

/** For a log-out. */
export function stopReminder() {
  loading?.stop()
  loading = undefined
  phone.tell('push/removeAllLocal')
}

const EVERY_DAY = '127'

/** The bedtime that the server has. `undefined` if it doesn't answer. */
async function savedBedtime(): Promise<TimeOfDay | undefined> {
  const answer = await api.getSleepRemindTime()
  return answer.ok ? (answer.data.remind ?? USUAL_BEDTIME) : undefined
}

/**
 * Switches the reminder on or off. Without a new bedtime the old one stays: it is loaded first, since another phone may
 * have changed it, and the server always needs one. The phone's notice changes only after the server has saved it.
 * Returns the saved bedtime.
 */
export async function saveReminder(isOn: boolean, newBedtime?: TimeOfDay): Promise<TimeOfDay | undefined> {
  const bedtime = newBedtime ?? (await savedBedtime())
  if (!bedtime) return
  const { hour, minute } = bedtime
  const reminder = { flag: Number(isOn), weekday: EVERY_DAY, hour, minute }
  const saved = await api.setSleepRemindTime(reminder)
  if (!saved.ok) return
  changes++
  schedule(reminder)
  useRoot().sleepReminder = isOn ? reminder : { ...reminder, ...USUAL_BEDTIME }
  return bedtime
}
