import { computed, ref } from 'vue'
import { getBedCount } from '../devices/bound/bedCount'
import { getDeviceConfig } from '../devices/kinds/registry'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { useRoot } from '../devices/store/root'
import { phone } from '../platform/bridge/phone'
import { launch } from '../platform/launch'
import { jsonOf } from '../platform/read'
import { type FriendRecord, friend as readFriend } from '../platform/server/records'
import { cameByTap, hasLostRecords, useQuery } from '../ui/navigation'
import { sideName } from '../ui/texts'
import { useEntrance } from '../ui/useEntrance'

/** What the page is opened with. In an address all values are texts. */
interface ReportRouteQuery {
  [name: string]: unknown
  /** What is shown first. */
  reportType: string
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
  friend: FriendRecord | string
}

const isSet = (flag: unknown) => ['true', '1'].includes(String(flag))

/** The app's other pages say what to show, and so does the phone app when it opens this one by itself. */
function readQuery(): Partial<ReportRouteQuery> {
  useEntrance()
  const asked = useQuery<ReportRouteQuery>()
  if (Object.keys(asked).length) return asked
  // An old message may be meant for somebody who used this phone before.
  const isMine = !launch.userId || launch.userId === String(useRoot().user.userId)
  return isMine ? launch : {}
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
  const query = readQuery()
  const isLost = hasLostRecords()
  if (isLost) phone.ask('page/back')
  const { otherUserAvatar = '', otherGender = '' } = query
  const friend = jsonOf(readFriend)(query.friend)
  const [, monitor] = getSleepAidAndMonitorDevice()
  const { twoSided } = getDeviceConfig(monitor.deviceType)

  const side = ref(Number(query.currentSide ?? 0))
  const idOf = (userId: unknown) => (Number(userId) ? String(userId) : '')
  const userIds = [idOf(query.userId) || String(store.user.userId), idOf(query.otherUserId)]
  if (side.value) userIds.reverse()

  function sleeperOn(side: number): Sleeper {
    const userId = userIds[side]
    const isMe = userId === String(store.user.userId)
    const { avatar, gender } = isMe ? store.user : { avatar: otherUserAvatar, gender: otherGender }
    return { side, userId, isMe, shares: isMe || String(query.canClick) === 'true', avatar, gender }
  }

  const sleepers = [0, 1].map(sleeperOn)
  /** Two people share the bed. The phone app doesn't tell who they are. */
  const hasSides = twoSided && getBedCount(monitor.deviceId) === 2 && query.currentSide !== undefined
  return {
    /** The page came back without its records, and leaves: a friend's nights would be shown as the user's own. */
    isLost,
    friend,
    side,
    userId: computed(() => userIds[side.value]),
    sleepers,
    hasSides,
    /** Whose nights they are, unless they are the user's own. */
    partnerSide: computed(() => (hasSides && !sleepers[side.value].isMe ? sideName(side.value) : '')),
    isFriend: Boolean(query.friend) || !store.cookie.sid,
    monitor,
    query,
    /** A message names it in the page's own address. */
    reportType: query.reportType ?? launch.reportType,
    syncReport: isSet(query.syncReport) && cameByTap(),
    showSyncFail: isSet(query.showSyncReportFail),
  }
}
