import { done, type Failure, type Result } from '../../platform/result'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../kinds/boundDevice'

/** The user of the other side of the bed. */
export interface Partner {
  userId: number
  avatar: string
  gender: number
  /** The partner shares their data with the user. */
  shares: boolean
}

/** Resolves with `undefined` when the side is free. */
export async function findPartner(
  device: BoundDevice,
  leftRight: number,
): Promise<Result<Partner | undefined, Failure>> {
  const side = { deviceId: device.deviceId, deviceType: device.deviceType, leftRight }
  const person = await api.getBindUserInfo(side)
  if (!person.ok) return person
  const { userId, avatar, gender } = person.data
  if (!userId) return done(undefined)
  const share = await api.getDeviceShareInfo(side)
  if (!share.ok) return share
  return done({ userId, avatar, gender, shares: !share.data.dataShareFlag })
}
