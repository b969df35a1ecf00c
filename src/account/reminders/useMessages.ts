/*
 * Loads the two push settings into the root store and saves changes to them. The store takes a new
 * value after the server has accepted it, so a failed change leaves the old setting in place and
 * shows a toast. Both send functions pass their request and their store update to change.
 */
import { t } from '../../i18n'
import { api } from '../../platform/server/client'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { toast } from '../../ui/components/toast'

const LESS_MESSAGES = { title: 'tips', content: 'close_notification_push_tips', cancel: 'give_up' } as const

/** The settings for push messages. Each change returns whether it was saved. */
export function useMessages() {
  const store = useRoot()
  /** A setting was changed. An answer that arrives afterwards is outdated. */
  let isNewer = false

  async function refresh() {
    const answer = await api.getPushFlags()
    if (!answer.ok || !answer.data.userId || isNewer) return
    const { pushFlag, pushFriendFlag } = answer.data
    store.sleepPushStatus = { pushFlag }
    store.friendPushStatus = { pushFriendFlag }
  }

  async function change(saving: Promise<{ ok: boolean }>, keep: () => void) {
    const { ok } = await saving
    if (ok) {
      // Set after a success, not before the request: when a change fails, a refresh still on its
      // way may fill the store.
      isNewer = true
      keep()
    } else toast(t('login_fail'))
    return ok
  }

  async function sendReports(on: boolean) {
    // Switching off needs a confirmation; any other answer returns false before a request is made.
    if (!on && (await ask(LESS_MESSAGES)) !== 'confirm') return false
    const pushFlag = Number(on)
    return change(api.setReportPushFlag({ pushFlag }), () => {
      store.sleepPushStatus = { pushFlag }
    })
  }

  function sendFriends(on: boolean) {
    const pushFriendFlag = Number(on)
    return change(api.setFriendPushFlag({ pushFriendFlag }), () => {
      store.friendPushStatus = { pushFriendFlag }
    })
  }

  return { refresh, sendReports, sendFriends }
}
