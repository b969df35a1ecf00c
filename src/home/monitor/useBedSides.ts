import { reactive, ref, shallowRef } from 'vue'
import { getBedCount } from '../../devices/bound/bedCount'
import { findPartner, type Partner } from '../../devices/bound/partner'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { t } from '../../i18n'
import { onForegroundChange } from '../../platform/bridge/phone'
import { inviteSleeper } from '../../ui/alerts/deviceQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'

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
    const found = await findPartner(device)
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
