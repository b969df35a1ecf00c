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
      const { shows24 = true, followsNetwork = true } = { ...now(), ...change }
      const then = { timeMode: Number(shows24), timeSync: Number(followsNetwork) }
      return tell('setSystemSwitch', { wifi: 1, ...then }, then)
    },
    async setTime(timestamp) {
      await ready()
      return tell('syncTime', { timestamp, timeMode: mode.value?.timeMode ?? 1 })
    },
  }
}
