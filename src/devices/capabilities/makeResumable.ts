import { local } from '../../platform/storage/local'
import { MS_PER_MINUTE } from '../../platform/time/units'
import type { Outcome } from './outcome'
import type { SleepAid, SleepAidSettings } from './sleepAid'

/**
 * Lets a sleep aid continue after an interruption. Devices don't tell how much of its time is left, so the app notes
 * when it ends. `key`: there the phone stores the minutes that the user has chosen, while the device has only the rest of
 * them.
 */
export function makeResumable(sleepAid: SleepAid, key: string) {
  const { begin, set } = sleepAid
  const runs = () => Boolean(sleepAid.state.light || sleepAid.state.music)
  const chosenMinutes = () => Number(local.get(key)) || undefined
  const withChosenMinutes = () => (chosenMinutes() ? { minutes: chosenMinutes() } : {})
  /** Epoch milliseconds; 0 if the app hasn't started it. */
  let ends = 0

  /** Call this for a command with which its time begins. */
  async function start(command: Promise<Outcome>) {
    const outcome = await command
    const { minutes } = sleepAid.state
    if (outcome === 'done' && runs()) {
      ends = Date.now() + minutes * MS_PER_MINUTE
      // The device has the chosen minutes again.
      if (minutes === chosenMinutes()) local.remove(key)
    }
    return outcome
  }

  function resume({ light, music, track, volume, minutes }: SleepAid['state'], left: number) {
    const { state } = sleepAid
    const isSame = state.music && state.track === track && state.volume === volume
    const change = { ...(light && !state.light && { light }), ...(music && !isSame && { music, track, volume }) }
    if (!Object.keys(change).length || left <= 0) return undefined
    if (runs()) return set(change)
    local.set(key, chosenMinutes() ?? minutes)
    return start(set({ ...change, minutes: left }))
  }

  Object.assign(sleepAid, {
    begin: (isWanted?: () => boolean) => (runs() ? begin(isWanted) : start(begin(isWanted, withChosenMinutes()))),
    set(change: Partial<SleepAidSettings>) {
      if (change.minutes) {
        local.remove(key)
        return start(set(change))
      }
      if (runs() || !(change.light || change.music)) return set(change)
      return start(set({ ...change, ...withChosenMinutes() }))
    },
    pause() {
      const { state } = sleepAid
      const end = ends > Date.now() ? ends : Date.now() + state.minutes * MS_PER_MINUTE
      return () => resume(state, Math.ceil((end - Date.now()) / MS_PER_MINUTE))
    },
  })
}
