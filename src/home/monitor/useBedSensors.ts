import { computed, reactive, ref, watch } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { useWhileOpen } from '../../ui/lifetime'
import type { BedSides } from './useBedSides'

const BROKEN = ['fjr350_alertsnoreleft_title', 'fjr350_alertsnoreright_title'] as const

/** Sides with a broken sensor about which the user was told. It isn't repeated until the next start. */
const reported = new Set<string>()

/** The state of the motion bed's sensors on the shown side. Texts are keys of the catalogue. */
export function useBedSensors({ deviceId, deviceType }: BoundDevice, controls: Monitor | undefined, sides: BedSides) {
  /** Sides with the snoring analysis on. */
  const listens = ref<number[]>([])
  const isConnected = () => controls?.link.state === 'connected'
  const state = computed(() => (isConnected() ? controls?.sideStates?.value[sides.shown] : undefined))

  if (controls?.sideStates) {
    useWhileOpen()(api.getDeviceBindInfo({ deviceId })).then((answer) => {
      if (answer.ok) listens.value = answer.data.bindInfo.flatMap((side) => (side.snoreFlag ? side.leftRight : []))
    })
  }

  const broken = computed(() => (state.value?.isBroken ? BROKEN[sides.shown] : undefined))
  watch(
    broken,
    (title) => {
      const side = `${deviceId}/${sides.shown}`
      if (!title || reported.has(side)) return
      ask({ title, content: 'fjr350_alertsnore' }).then(() => reported.add(side))
    },
    { immediate: true },
  )

  /** For the user's own side the stored device is newer. */
  function isListening(side: number) {
    const own = side === sides.own ? useRoot().getDevice(deviceType)?.snoreFlag : undefined
    return own === undefined ? listens.value.includes(side) : own === 1
  }

  /** The state of the snoring detection, if the analysis is on. */
  const snoring = computed(() => {
    if (!state.value || !isListening(sides.shown)) return undefined
    return state.value.isDeaf ? BROKEN[sides.shown] : 'already_open_snore'
  })
  return reactive({ broken, snoring })
}
export type BedSensors = ReturnType<typeof useBedSensors>
