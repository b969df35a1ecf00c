import { refreshFriendRequests } from '../../account/friends'
import { nextReminderTimestamp, timeStrWithMode } from '../../account/sleepReminder'
import { commonCallWhenLogin } from '../../devices/bound/afterLogin'
import { getSleepAidInfo } from '../../devices/scene/scene'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { phone } from '../../platform/bridge/phone'
import { api } from '../../platform/server/client'
import type { SleepReminderRecord } from '../../platform/server/records'
import { local } from '../../platform/storage/local'

/** Seconds between the notice on the phone and the bedtime that it reminds of. */
const NOTICE_AHEAD = 300

/** Replaces the phone's notice of the next bedtime. A reminder that is switched off only removes it. */
export function scheduleReminder(reminder: SleepReminderRecord) {
  phone.tell('push/removeAllLocal')
  if (Number(reminder.flag)) {
    const [hour, minute] = [Number(reminder.hour), Number(reminder.minute)]
    const value = timeStrWithMode(hour, minute, useRoot().timeMode === 1 ? 24 : 12)
    phone.tell('push/addLocal', {
      title: t('notify_sleep_remind_title'),
      message: t('notify_sleep_remind_msg', { value }),
      timestamp: nextReminderTimestamp(hour, minute) - NOTICE_AHEAD,
    })
  }
  local.set('sleepReminder', reminder)
}

/** The server's texts, the bedtime reminder and waiting friend requests. What fails stays as it was, and ends the loading. */
async function loadDataWhenLogin() {
  const texts = await api.pageDescription()
  if (!texts.ok) return
  local.set('pageDescription', texts.data)

  const reminder = await api.getSleepRemindTime()
  if (!reminder.ok) return
  if (reminder.data.remind) {
    useRoot().sleepReminder = reminder.data.remind
    scheduleReminder(reminder.data.remind)
  }
  await refreshFriendRequests()
}

/** All that a sign-in loads before the home tabs open, one after the other. */
export async function loadAfterLogin() {
  await commonCallWhenLogin()
  await getSleepAidInfo()
  await loadDataWhenLogin()
}
