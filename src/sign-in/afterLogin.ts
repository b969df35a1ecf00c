import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { getSleepAidInfo } from '../devices/scene/scene'
import { useRoot } from '../devices/store/root'
import { refreshFriendRequests } from '../people/friends'
import { scheduleReminder } from '../people/sleepReminder'
import { api } from '../platform/server/client'
import { local } from '../platform/storage/local'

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
