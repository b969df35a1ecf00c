/*
 * Shows and changes the lamp's clock settings and sets its time. `set` hands its change to
 * `state.tell` as a wish, and `send` takes both values from `state.shown`, so the wish has to show
 * there by then.
 */
import type { DeviceClock } from '../../capabilities/clock'
import type { WifiLamp } from './lamp'

export function clockOf({ state, last, tellNow }: WifiLamp): DeviceClock {
  return {
    get state() {
      const { timeMode, timeSync } = state.shown.clock
      // Nothing is told until the time mode is known. An unknown `timeSync` counts as following
      // the network.
      return timeMode === undefined ? undefined : { shows24: timeMode !== 0, followsNetwork: timeSync !== 0 }
    },
    set({ shows24, followsNetwork }) {
      // A field that isn't given is left out, so that no undefined value covers a known one.
      const change = {
        ...(shows24 !== undefined && { timeMode: Number(shows24) }),
        ...(followsNetwork !== undefined && { timeSync: Number(followsNetwork) }),
      }
      return state.tell({
        subject: 'clock',
        change,
        wish: { clock: change },
        isSetting: true,
        async send() {
          const { timeMode, timeSync } = state.shown.clock
          // The command needs both values, and the unknown one would be a guess.
          if (!state.reported || timeMode === undefined || timeSync === undefined) return 'failed'
          const outcome = await tellNow('setSystemSwitch', { wifi: 1, timeMode, timeSync })
          // Remembered only once the lamp has obeyed.
          if (outcome === 'done') last.remember({ clock: { timeMode, timeSync } })
          return outcome
        },
      })
    },
    setTime: (timestamp) =>
      state.tell({
        subject: 'time',
        change: {},
        wish: {},
        send: () => tellNow('syncTime', { timestamp, timeMode: state.shown.clock.timeMode ?? 1 }),
      }),
  }
}
