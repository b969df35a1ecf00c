import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Moment } from '../../platform/time/moment'
import { useRoot } from '../../store/root'
import { go } from '../../ui/navigation'
import type { BedSides } from '../monitor/useBedSides'

/**
 * Opens the reports of the shown side. From there the user can change to the other side. `isInTime`: the moment in
 * which they have asked to sync the night.
 */
export function goReport(
  reportType: 'day' | 'week' | 'month',
  monitor: BoundDevice,
  sides: BedSides,
  { syncReport, isInTime }: { syncReport?: true; isInTime?: Moment } = {},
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
    // As a text it is put into the address, and is kept after a reload.
    canClick: String(partner?.shares ?? false),
    otherUserAvatar: partner?.avatar,
    otherGender: partner?.gender,
    syncReport,
    isInTime,
    source: monitor.deviceType,
  })
}
