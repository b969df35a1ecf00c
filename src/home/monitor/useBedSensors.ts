import { computed, reactive, ref, watch } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { useRoot } from '../../devices/store/root'
import { api } from '../../platform/server/client'
import { ask } from '../../ui/alerts/ask'
import { useLatest } from '../../ui/lifetime'
import type { BedSides } from './useBedSides'

const BROKEN = ['fjr350_alertsnoreleft_title', 'fjr350_alertsnoreright_title']

/** Sides whose broken sensor the user has been told of: once is enough until the app starts anew. */
const told = new Set<string>()

/** What the motion bed tells of its sensors on the side that the page shows. Texts are keys. */
export function useBedSensors({ deviceId, deviceType }: BoundDevice, road: Monitor | undefined, sides: BedSides) {
  /** Sides whose users want to know how they snore. */
  const listens = ref<number[]>([])
  const isConnected = () => road?.link.state === 'connected'
  const state = computed(() => (isConnected() ? road?.sideStates?.value[sides.shown] : undefined))

  if (road?.sideStates) {
    useLatest()(api.getDeviceBindInfo({ deviceId }), (answer) => {
      if (answer.ok) listens.value = answer.data.bindInfo.flatMap((side) => (side.snoreFlag ? side.leftRight : []))
    })
  }

  const broken = computed(() => (state.value?.isBroken ? BROKEN[sides.shown] : undefined))
  watch(
    broken,
    (title) => {
      const side = `${deviceId}/${sides.shown}`
      if (!title || told.has(side)) return
      told.add(side)
      ask({ title, content: 'fjr350_alertsnore' })
    },
    { immediate: true },
  )

  /** The user may have decided just now. */
  function isListening(side: number) {
    const own = side === sides.own ? useRoot().getDevice(deviceType)?.snoreFlag : undefined
    return own === undefined ? listens.value.includes(side) : own === 1
  }

  /** How it goes with the snoring, where anybody wants to know. */
  const snoring = computed(() => {
    if (!state.value || !isListening(sides.shown)) return undefined
    return state.value.isDeaf ? BROKEN[sides.shown] : 'already_open_snore'
  })
  return reactive({ broken, snoring })
}
export type BedSensors = ReturnType<typeof useBedSensors>
