import { reactive, ref, shallowRef } from 'vue'
import { getBedCount } from '../../devices/bound/bedCount'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { t } from '../../i18n'
import { onForegroundChange } from '../../platform/bridge/phone'
import { done, type Failure, type Result } from '../../platform/result'
import { api } from '../../platform/server/client'
import { inviteSleeper } from '../../ui/alerts/deviceQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'

/** The user of the other side of the bed. */
export interface Partner {
  userId: number
  avatar: string
  gender: number
  /** The partner shares their data with the user. */
  shares: boolean
}

/** Resolves with `undefined` when the side is free. */
async function findPartner(device: BoundDevice, leftRight: number): Promise<Result<Partner | undefined, Failure>> {
  const side = { deviceId: device.deviceId, deviceType: device.deviceType, leftRight }
  const person = await api.getBindUserInfo(side)
  if (!person.ok) return person
  const { userId, avatar, gender } = person.data
  if (!userId) return done(undefined)
  const share = await api.getDeviceShareInfo(side)
  if (!share.ok) return share
  return done({ userId, avatar, gender, shares: !share.data.dataShareFlag })
}

/** The side of the bed that the home page shows: 0 left, 1 right. */
export function useBedSides(device: BoundDevice) {
  const own = getDeviceConfig(device.deviceType).twoSided ? (device.leftRight ?? 0) : 0
  const other = 1 - own
  const isShared = getBedCount(device.deviceId) === 2
  const shown = ref(own)
  const partner = shallowRef<Partner>()
  const latest = useLatest()

  /** Requested for each visit, since the partner may stop sharing at any time. */
  async function lookForPartner() {
    const found = await findPartner(device, other)
    if (found.ok) partner.value = found.data
    return found
  }

  /** Shows the other side only if the server confirms that it is shared. */
  function visit(found: Awaited<ReturnType<typeof lookForPartner>>) {
    shown.value = found.ok && found.data?.shares ? other : own
    if (!found.ok) toast(found.message)
    else if (!found.data) inviteSleeper(device, other)
    else if (!found.data.shares) toast(t('Other_Side_not_share_data'))
  }

  /** A later tap cancels an earlier one that still waits for the server. */
  function choose(side: number) {
    if (side === own)
      latest(Promise.resolve(own), (home) => {
        shown.value = home
      })
    else latest(lookForPartner(), visit)
  }

  if (isShared) lookForPartner()
  onLeave(onForegroundChange((isHere) => isHere && choose(shown.value)))
  return reactive({ own, isShared, shown, partner, choose })
}
export type BedSides = ReturnType<typeof useBedSides>
