import { computed, ref } from 'vue'
import { getDeviceConfig } from '../devices/kinds/registry'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { useRoot } from '../devices/store/root'
import { phone } from '../platform/bridge/phone'
import { launch } from '../platform/launch'
import type { FriendRecord } from '../platform/server/records'
import { DataManager } from '../platform/storage/dataManager'
import { useQuery } from '../shell/navigation'

/** What the page is opened with. In an address all values are texts. */
interface ReportRouteQuery {
  [name: string]: unknown
  userId: string | number
  /** The bed side that is shown, and who sleeps on the other one. */
  currentSide: string | number
  otherUserId: string | number
  otherUserAvatar: string
  otherGender: string | number
  /** They let the user read their reports. */
  canClick: string | boolean
  syncReport: string | number | boolean
  showSyncReportFail: string | number | boolean
  friend: FriendRecord
}

const isSet = (flag: unknown) => ['true', '1'].includes(String(flag))

/** The phone app may open the page by itself, with a login of its own. Until then it keeps the page hidden. */
function openedByPhone(): Partial<ReportRouteQuery> {
  const { sid, userId } = launch
  const store = useRoot()
  if (sid) store.UPDATE_COOKIE({ sid })
  if (userId) store.UPDATE_USER({ userId })
  phone.post('page/startShowH5', {})
  return launch
}

export interface Sleeper {
  side: number
  /** Empty where nobody is bound to the side. */
  userId: string
  isMe: boolean
  /** The user may read their reports. */
  shares: boolean
  avatar: string
  gender: string | number
}

/** Whose reports the page shows: the user's own, those of the bed's other side, or a friend's. */
export function useReportOwner() {
  const store = useRoot()
  const asked = useQuery<ReportRouteQuery>()
  const query = Object.keys(asked).length ? asked : openedByPhone()
  const { friend, otherUserAvatar = '', otherGender = '' } = query
  const [, monitor] = getSleepAidAndMonitorDevice()

  const side = ref(Number(query.currentSide ?? 0))
  const idOf = (userId: unknown) => (Number(userId) ? String(userId) : '')
  const userIds = [idOf(query.userId) || String(store.userAccount.userId), idOf(query.otherUserId)]
  if (side.value) userIds.reverse()

  function sleeperOn(side: number): Sleeper {
    const userId = userIds[side]
    const isMe = userId === String(store.user.userId)
    const { avatar, gender } = isMe ? store.user : { avatar: otherUserAvatar, gender: otherGender }
    return { side, userId, isMe, shares: isMe || String(query.canClick) === 'true', avatar, gender }
  }

  return {
    friend,
    side,
    userId: computed(() => userIds[side.value]),
    sleepers: [0, 1].map(sleeperOn),
    isFriend: Boolean(friend) || !store.cookie.sid,
    /** Two people share the bed. */
    hasSides: getDeviceConfig(monitor.deviceType).twoSided && DataManager.getBedCount(monitor.deviceId) === 2,
    monitor,
    query,
    syncReport: isSet(query.syncReport),
    showSyncFail: isSet(query.showSyncReportFail),
  }
}
