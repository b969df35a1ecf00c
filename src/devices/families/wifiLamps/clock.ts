import type { DeviceClock } from '../clock'
import type { WifiLamp } from './lamp'

export function clockOf({ mode, ready, tell }: WifiLamp): DeviceClock {
  const now = () => mode.value && { shows24: mode.value.timeMode !== 0, followsNetwork: mode.value.timeSync !== 0 }
  return {
    get now() {
      return now()
    },
    async set(change) {
      await ready()
      const before = now()
      // Both go together, and one of them would be a guess.
      if (!before) return 'failed'
      const { shows24, followsNetwork } = { ...before, ...change }
      const then = { timeMode: Number(shows24), timeSync: Number(followsNetwork) }
      return tell('setSystemSwitch', { wifi: 1, ...then }, then)
    },
    async setTime(timestamp) {
      await ready()
      return tell('syncTime', { timestamp, timeMode: mode.value?.timeMode ?? 1 })
    },
  }
}
