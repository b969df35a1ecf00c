import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { useRoot } from '../../devices/store/root'
import { go } from '../../ui/navigation'
import type { BedSides } from '../monitor/useBedSides'

/** Opens the reports of whoever sleeps on the side that the page shows. The other side can be reached from there. */
export function goReport(
  reportType: 'day' | 'week' | 'month',
  monitor: BoundDevice,
  sides: BedSides,
  syncReport = false,
) {
  const { userId } = useRoot().user
  const { own, shown, partner } = sides
  const people = [userId, partner?.userId]
  if (shown !== own) people.reverse()
  return go('/report', {
    userId: people[0],
    otherUserId: people[1],
    reportType,
    currentSide: shown,
    // As a text it stands in the address, and is still known after a reload.
    canClick: String(partner?.shares ?? false),
    otherUserAvatar: partner?.avatar,
    otherGender: partner?.gender,
    syncReport: syncReport || undefined,
    source: monitor.deviceType,
  })
}
