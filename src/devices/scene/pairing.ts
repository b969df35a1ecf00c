import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Pairing } from '../../platform/server/lampRecords'
import { useRoot } from '../../store/root'
import { isAccepted, passedOnOutcome } from '../capabilities/outcome'
import type { Setting } from '../capabilities/setting'

/** What a monitor can make a sleep aid do: wake the user gently, or switch off once the user sleeps. */
export type Duty = 'morningFlag' | 'nightSleepFlag'

/** The settings of a new sleep aid. */
export const firstPairing = { morningFlag: 1, morningAwakeRange: 20, nightSleepFlag: 1, closeLight: 1, closeMusic: 1 }
/** What the user can choose for `morningAwakeRange`. */
export const awakeRanges = [15, 20, 30]

/** How a sleep aid reacts to its monitor. */
export function pairingOf({ deviceId }: BoundDevice): Setting<Pairing> {
  const { pairings } = useRoot()
  return {
    get current() {
      return pairings[deviceId]
    },
    async load() {
      const answer = await api.pairing({ deviceId })
      if (!answer.ok) return undefined
      pairings[deviceId] = { ...answer.data, deviceId }
      return pairings[deviceId]
    },
    async save(pairing) {
      const outcome = passedOnOutcome(await api.savePairing(pairing))
      if (isAccepted(outcome)) pairings[deviceId] = pairing
      return outcome
    },
  }
}
