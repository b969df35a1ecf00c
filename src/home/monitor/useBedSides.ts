import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { getBedCount } from '../../devices/bound/bedCount'
import { isListNew } from '../../devices/bound/deviceList'
import { findPartner, type Partner } from '../../devices/bound/partner'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { t } from '../../i18n'
import { onForegroundChange } from '../../platform/bridge/phone'
import { keepTrying } from '../../platform/keepTrying'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_MINUTE } from '../../platform/time/units'
import { inviteSleeper } from '../../ui/alerts/deviceQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'

/**
 * How old the list of devices may be that says who has which side, in milliseconds. The partners may swap their sides
 * at any time.
 */
const MAX_AGE = 30 * MS_PER_MINUTE

/** How often the app asks whether the partner still shares the side that is shown, in milliseconds. */
const PAUSE = 180_000

/** The side of the bed that the home page shows: 0 left, 1 right. */
export function useBedSides(device: BoundDevice) {
  const { twoSided } = getDeviceConfig(device.deviceType)
  const own = twoSided ? (device.leftRight ?? 0) : 0
  const other = 1 - own
  const isShared = computed(() => getBedCount(device.deviceId) === 2)
  const shown = ref(own)
  /** Since the user came back, the server has confirmed that the partner shares the other side. */
  const isConfirmed = ref(false)
  /**
   * Whether the heart rate of the shown side may be seen. Their side may have become the partner's meanwhile, and the
   * partner may have stopped sharing theirs.
   */
  const mayShow = () => !isShared.value || (isListNew(MAX_AGE) && (shown.value === own || isConfirmed.value))
  /** The side that the user wants to see. */
  let chosen = own
  const partner = shallowRef<Partner>()
  const latest = useLatest()

  async function lookForPartner() {
    const found = await findPartner(device)
    if (found.ok) partner.value = found.data
    return found
  }

  /** Shows the other side only if the server confirms that it is shared. */
  function visit(found: Awaited<ReturnType<typeof lookForPartner>>) {
    // The user has gone back to their own side meanwhile.
    if (chosen === own) return
    chosen = found.ok && found.data?.shares ? other : own
    shown.value = chosen
    isConfirmed.value = chosen === other
    if (!found.ok) toast(found.message)
    else if (!found.data) inviteSleeper(device, other)
    else if (!found.data.shares) toast(t('Other_Side_not_share_data'))
  }

  /** Goes on as long as the other side is shown, since the partner may stop sharing at any time. */
  const visiting = keepTrying(
    async () => {
      if (chosen === other) visit(await latest(lookForPartner()))
      return chosen === own
    },
    { pause: PAUSE, longest: PAUSE },
  )
  onLeave(visiting.stop)
  onLeave(
    onForegroundChange(() => {
      isConfirmed.value = false
    }),
  )

  function choose(side: number) {
    chosen = side
    if (side === own) shown.value = own
    else visiting.start()
  }

  watch(isShared, (now) => now && lookForPartner(), { immediate: true })
  return reactive({ own, isShared, shown, mayShow, partner, choose })
}
export type BedSides = ReturnType<typeof useBedSides>
