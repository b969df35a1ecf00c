import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { phone } from '../platform/bridge/phone'
import { api } from '../platform/server/client'
import type { SleepReminderRecord } from '../platform/server/records'
import { local } from '../platform/storage/local'
import { timestamp } from '../platform/time/clock'
import { type ClockMode, clockPattern, dateFormat } from '../platform/time/dateFormat'

const DAY = 86_400

/** A time of day as the user reads it: "22:00", or "10:00 p.m.". */
export const timeStrWithMode = (hour: number, minute: number, mode: ClockMode) =>
  dateFormat({ hour, minute }, clockPattern(mode))

/** Epoch seconds at which the clock shows this time next; the current minute still counts. */
export function nextReminderTimestamp(hour: number, minute: number): number {
  const next = new Date()
  next.setHours(hour, minute)
  const seconds = Math.floor(next.getTime() / 1000)
  return timestamp() > seconds ? seconds + DAY : seconds
}

/** Seconds between the notice on the phone and the bedtime that it reminds of. */
const NOTICE_AHEAD = 300

/** The bedtime that the server knows, with its notice on the phone. */
export async function refreshReminder() {
  const answer = await api.getSleepRemindTime()
  const reminder = answer.ok && answer.data.remind
  if (!reminder) return
  useRoot().sleepReminder = reminder
  scheduleReminder(reminder)
}

/** Replaces the phone's notice of the next bedtime. A reminder that is switched off only removes it. */
export function scheduleReminder(reminder: SleepReminderRecord) {
  phone.tell('push/removeAllLocal')
  const { flag, hour, minute } = reminder
  if (flag) {
    const value = timeStrWithMode(hour, minute, useRoot().timeMode === 1 ? 24 : 12)
    phone.tell('push/addLocal', {
      title: t('notify_sleep_remind_title'),
      message: t('notify_sleep_remind_msg', { value }),
      timestamp: nextReminderTimestamp(hour, minute) - NOTICE_AHEAD,
    })
  }
  local.set('sleepReminder', reminder)
}
