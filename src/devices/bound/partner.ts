import { t } from '../../i18n'
import { done, type Failure, type Result } from '../../platform/result'
import { api } from '../../platform/server/client'
import type { BoundDevice, SideUser } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { refreshBoundDeviceList } from './deviceList'

/** The user of the other side of the bed. */
export interface Partner {
  userId: number
  avatar: string
  gender: number
  /** The partner shares their data with the user. */
  shares: boolean
}

/** The user's own side of a bed for two, and the other one, as the server's requests name them. */
export function sidesOf({ deviceId, deviceType, leftRight = 0 }: BoundDevice) {
  const side = (leftRight: number) => ({ deviceId, deviceType, leftRight })
  return { own: side(leftRight), other: side(1 - leftRight) }
}

/**
 * The server says that the user has the other side: another phone has changed it. Loads the devices again, and looks at
 * the side that is the other one now.
 */
async function findAfterMove(bed: BoundDevice): ReturnType<typeof findSleeper> {
  await refreshBoundDeviceList()
  const moved = useRoot().getDevice(bed.deviceType)
  if (moved && moved.leftRight !== bed.leftRight) return findSleeper(moved)
  return { ok: false, status: 0, message: t('actionIs_fail') }
}

/** Who has the other side (`userId` 0: nobody), and the bed with the side that the user has now. */
export async function findSleeper(bed: BoundDevice): Promise<Result<{ bed: BoundDevice; sleeper: SideUser }, Failure>> {
  const answer = await api.getBindUserInfo(sidesOf(bed).other)
  if (!answer.ok) return answer
  const isMe = String(answer.data.userId) === String(useRoot().user.userId)
  return isMe ? findAfterMove(bed) : done({ bed, sleeper: answer.data })
}

/** `undefined`: the other side is free. */
export async function findPartner(asked: BoundDevice): Promise<Result<Partner | undefined, Failure>> {
  const found = await findSleeper(asked)
  if (!found.ok) return found
  const { bed, sleeper } = found.data
  const { userId, avatar, gender } = sleeper
  if (!userId) return done(undefined)
  const share = await api.getDeviceShareInfo(sidesOf(bed).other)
  if (!share.ok) return share
  return done({ userId, avatar, gender, shares: !share.data.dataShareFlag })
}
