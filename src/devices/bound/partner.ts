import { done, type Failure, type Result } from '../../platform/result'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../kinds/boundDevice'
import { useRoot } from '../store/root'
import { refreshBoundDeviceList } from './deviceList'

/** The user of the other side of the bed. */
export interface Partner {
  userId: number
  avatar: string
  gender: number
  /** The partner shares their data with the user. */
  shares: boolean
}

/** `undefined`: the other side is free. */
type Found = Result<Partner | undefined, Failure>

/** The user sleeps on the other side: another phone has changed it since the devices were loaded. */
async function findAfterMove(bed: BoundDevice): Promise<Found> {
  await refreshBoundDeviceList()
  const moved = useRoot().getDevice(bed.deviceType)
  return moved && moved.leftRight !== bed.leftRight ? findPartner(moved) : done(undefined)
}

export async function findPartner(bed: BoundDevice): Promise<Found> {
  const { deviceId, deviceType, leftRight: own = 0 } = bed
  const side = { deviceId, deviceType, leftRight: 1 - own }
  const person = await api.getBindUserInfo(side)
  if (!person.ok) return person
  const { userId, avatar, gender } = person.data
  if (!userId) return done(undefined)
  if (String(userId) === String(useRoot().user.userId)) return findAfterMove(bed)
  const share = await api.getDeviceShareInfo(side)
  if (!share.ok) return share
  return done({ userId, avatar, gender, shares: !share.data.dataShareFlag })
}
