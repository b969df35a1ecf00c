import { computed, reactive, ref } from 'vue'
import { getBedCount } from '../devices/bound/bedCount'
import { findPartner } from '../devices/bound/partner'
import { getDeviceConfig } from '../devices/kinds/registry'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { phone } from '../platform/bridge/phone'
import { keepTrying } from '../platform/keepTrying'
import { launch } from '../platform/launch'
import { jsonOf } from '../platform/read'
import { type FriendRecord, friend as readFriend } from '../platform/server/records'
import type { Moment } from '../platform/time/moment'
import { useRoot } from '../store/root'
import { onLeave, useLatest } from '../ui/lifetime'
import { cameByTap, hasLostRecords, useQuery } from '../ui/navigation'
import { sideName } from '../ui/texts'
import { useLoginFromAddress } from '../ui/useLoginFromAddress'

/** The page's query. In an address all values are texts. */
interface ReportRouteQuery {
  [name: string]: unknown
  /** The report that is shown first. */
  reportType: string
  userId: string | number
  /** The shown side of the bed, and the user of the other one. */
  currentSide: string | number
  otherUserId: string | number
  otherUserAvatar: string
  otherGender: string | number
  /** The other user shares their reports. */
  canClick: string | boolean
  syncReport: string | number | boolean
  /** The moment in which the user has asked to sync the night. */
  isInTime: Moment
  showSyncReportFail: string | number | boolean
  friend: FriendRecord | string
}

const isSet = (flag: unknown) => ['true', '1'].includes(String(flag))

/** The query comes from the app's other pages, or from the phone when it opens the page directly. */
function readQuery(): Partial<ReportRouteQuery> {
  useLoginFromAddress()
  const asked = useQuery<ReportRouteQuery>()
  if (Object.keys(asked).length) return asked
  // An old push message may be for a former user of this phone.
  const isMine = !launch.userId || launch.userId === String(useRoot().user.userId)
  return isMine ? launch : {}
}

export interface Sleeper {
  side: number
  /** Empty when the side has no user, `undefined` while the app doesn't know it. */
  userId?: string
  isMe: boolean
  /** Their reports are shared with the user. */
  shares: boolean
  avatar: string
  gender: string | number
}

/** The owner of the shown reports: the user, the user of the bed's other side, or a friend. */
export function useReportOwner() {
  const store = useRoot()
  const query = readQuery()
  const isLost = hasLostRecords()
  if (isLost) phone.ask('page/back')
  const friend = jsonOf(readFriend)(query.friend)
  const isFriend = Boolean(query.friend) || !store.cookie.sid
  const { monitor } = getSleepAidAndMonitorDevice()
  const { twoSided } = getDeviceConfig(monitor.deviceType)

  const side = ref(Number(query.currentSide ?? 0))
  const otherSide = 1 - side.value
  const idOf = (userId: unknown) => (Number(userId) ? String(userId) : '')
  const userIds = reactive<(string | undefined)[]>([])
  userIds[side.value] = idOf(query.userId) || String(store.user.userId)
  userIds[otherSide] = idOf(query.otherUserId) || undefined
  const { otherUserAvatar: avatar = '', otherGender: gender = '' } = query
  const partner = reactive({ avatar, gender, shares: String(query.canClick) === 'true' })

  function sleeperOn(side: number): Sleeper {
    const userId = userIds[side]
    const isMe = userId === String(store.user.userId)
    const { avatar, gender } = isMe ? store.user : partner
    return { side, userId, isMe, shares: isMe || partner.shares, avatar, gender }
  }

  const sleepers = computed(() => [0, 1].map(sleeperOn))
  /** The bed has two users. Without `currentSide` the phone has opened the page, and the other user isn't known. */
  const hasSides = twoSided && getBedCount(monitor.deviceId) === 2 && query.currentSide !== undefined

  const ownSide = sleeperOn(side.value).isMe ? side.value : otherSide
  userIds[ownSide] ??= String(store.user.userId)
  const latest = useLatest()
  /**
   * Asks each time that the user may choose a side, since the partner may stop sharing at any time. `explain` gets the
   * reason when the server doesn't tell.
   */
  async function lookForPartner(explain?: (reason: string) => unknown) {
    if (!hasSides || isFriend) return true
    const found = await latest(findPartner(monitor))
    if (!found.ok) {
      explain?.(found.message)
      return false
    }
    userIds[1 - ownSide] = idOf(found.data?.userId)
    Object.assign(partner, found.data)
    if (!found.data?.shares) side.value = ownSide
    return true
  }
  // The report may have been opened before the home page knew the partner.
  if (!userIds[otherSide]) lookForPartner()
  // The partner's report may stay open for days.
  const looking = keepTrying(async () => side.value === ownSide || lookForPartner(), { onReturn: true })
  onLeave(looking.stop)

  return {
    /**
     * The page has lost its records after a reload, and closes. Otherwise it would show a friend's nights as the user's
     * own.
     */
    isLost,
    friend,
    side,
    userId: computed(() => userIds[side.value] ?? ''),
    sleepers,
    lookForPartner,
    hasSides,
    /** The name of the partner's side, when their reports are shown. */
    partnerSide: computed(() => (hasSides && !sleepers.value[side.value].isMe ? sideName(side.value) : '')),
    isFriend,
    monitor,
    query,
    /** Push messages have it in the address of the whole page. */
    reportType: query.reportType ?? launch.reportType,
    syncReport: isSet(query.syncReport) && cameByTap(),
    showSyncFail: isSet(query.showSyncReportFail),
  }
}
