import { local } from '../../platform/storage/local'
import { MS_PER_MINUTE } from '../../platform/time/units'
import type { Outcome } from './outcome'
import type { SleepAid, SleepAidSettings } from './sleepAid'

/**
 * Lets a sleep aid continue after an interruption. Devices don't tell how much of its time is left, so the app notes
 * when it ends.
 *
 * For example, the user has chosen 45 minutes, and tries an alarm after 20. Then the device gets 25 minutes for the
 * rest. Meanwhile the phone stores the 45 under `key`, for the next evening.
 */
export function makeResumable(sleepAid: SleepAid, key: string) {
  const { begin: tellToBegin, set: tell } = sleepAid
  const runs = () => Boolean(sleepAid.state.light || sleepAid.state.music)
  /** The user's minutes, stored only while the device has a rest of them. */
  const storedMinutes = () => Number(local.get(key)) || undefined
  const withStoredMinutes = () => (storedMinutes() ? { minutes: storedMinutes() } : {})
  /** Epoch milliseconds; 0 if the app hasn't started it. */
  let ends = 0

  /** Call this for a command with which its time begins. */
  async function start(command: Promise<Outcome>) {
    const outcome = await command
    const { minutes } = sleepAid.state
    if (outcome === 'done' && runs()) {
      ends = Date.now() + minutes * MS_PER_MINUTE
      // The device has the chosen minutes again.
      if (minutes === storedMinutes()) local.remove(key)
    }
    return outcome
  }

  function resume({ light, music, track, volume, minutes }: SleepAid['state'], left: number) {
    const now = sleepAid.state
    const isSame = now.music && now.track === track && now.volume === volume
    const change = { ...(light && !now.light && { light }), ...(music && !isSame && { music, track, volume }) }
    if (!Object.keys(change).length || left <= 0) return undefined
    if (runs()) return tell(change)
    local.set(key, storedMinutes() ?? minutes)
    return start(tell({ ...change, minutes: left }))
  }

  Object.assign(sleepAid, {
    begin: (isWanted?: () => boolean) =>
      runs() ? tellToBegin(isWanted) : start(tellToBegin(isWanted, withStoredMinutes())),
    set(change: Partial<SleepAidSettings>) {
      if (change.minutes) {
        local.remove(key)
        return start(tell(change))
      }
      if (runs() || !(change.light || change.music)) return tell(change)
      return start(tell({ ...change, ...withStoredMinutes() }))
    },
    /** Notes what is on. Returns the function that continues it. */
    pause() {
      const before = sleepAid.state
      const end = ends > Date.now() ? ends : Date.now() + before.minutes * MS_PER_MINUTE
      return () => resume(before, Math.ceil((end - Date.now()) / MS_PER_MINUTE))
    },
  })
}
