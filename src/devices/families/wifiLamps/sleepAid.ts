import type { SleepAidCommand } from '../../../platform/kit/lampTcpApi'
import type { Outcome } from '../../capabilities/outcome'
import type { SleepAid, SleepAidSettings } from '../../capabilities/sleepAid'
import { familyConfig } from '../../kinds/registry'
import { sleepMusicOf } from '../../music/deviceMusic'
import { asLastSleepAid, endChoices, sleepAidFrom } from '../../protocols/lastSleepAid'
import { isOnly } from '../../protocols/lightChange'
import { trackList } from '../../protocols/trackList'
import { warmColour } from '../../protocols/warmth'
import type { WifiLamp } from './lamp'

const OPERATION = { stop: 0, change: 2, duration: 3, brightness: 4 }
const LOUDEST = 7

const runs = ({ light, music }: SleepAidSettings) => light || music

/** Each command contains all settings of the sleep aid. */
export function sleepAidOf({ device: { deviceType }, last, state, tellNow }: WifiLamp): SleepAid {
  const { speaker = false } = familyConfig('wifiLamps', deviceType)
  const list = trackList(sleepMusicOf(deviceType))

  /**
   * While light and music are both off, the lamp gets new settings with a `stop`, which doesn't start them. Only new
   * minutes have an operation of their own.
   */
  function operationFor(change: Partial<SleepAidSettings>, settings: SleepAidSettings) {
    const stops = change.light === false || change.music === false
    if (!runs(settings)) return change.minutes && !stops ? OPERATION.duration : OPERATION.stop
    // `set` adds `light` to each new brightness.
    const { light: _, ...rest } = change
    return isOnly(rest, 'brightness') ? OPERATION.brightness : OPERATION.change
  }

  /** Stores only the user's choices: the music that plays now may be an alarm's. */
  const remember = (change: Partial<SleepAidSettings>) =>
    last.remember(asLastSleepAid({ ...sleepAidFrom(last.settings), ...change }))

  async function send(change: Partial<SleepAidSettings>): Promise<Outcome> {
    const settings = state.shown.sleepAid
    const { light, warmth, brightness, music, track, volume, minutes } = settings
    const command: SleepAidCommand = {
      deviceType,
      operationCode: operationFor(change, settings),
      lightFlag: light,
      musicFlag: music,
      musicId: track,
      volume,
      brightness,
      duration: minutes,
      updateDuration: !runs(state.confirmed.sleepAid) || change.minutes !== undefined,
      ...warmColour(warmth),
    }
    const outcome = await tellNow('sleepAidOperation', command)
    if (outcome === 'done') remember(change)
    return outcome
  }

  const tell = (change: Partial<SleepAidSettings>, isWanted = () => true) =>
    state.tell({
      subject: 'sleepAid',
      change,
      wish: { sleepAid: change },
      ends: change.light || change.music ? ['light', 'relax'] : [],
      isUrgent: change.light === false || change.music === false,
      send: async (change) => (isWanted() ? send(change) : 'dropped'),
    })

  return {
    explanation: 'sleep_help_music_stop',
    music: speaker ? { loudest: LOUDEST, albums: list.load } : undefined,
    choices: endChoices,
    get state() {
      return state.shown.sleepAid
    },
    async begin(isWanted, change) {
      if (!(await state.ready())) return 'failed'
      if (runs(state.shown.sleepAid)) return 'done'
      /** The user's last track. A new phone takes the lamp's own, which may also be the sound of an alarm. */
      function choose() {
        const track = state.shown.sleepAid.track || (state.reported?.musicId ?? 0)
        return list.choose(track) ?? track
      }
      const begun = tell({ light: true, music: speaker, track: choose(), ...change }, isWanted)
      if (speaker) {
        list.whenLoadedAfter(begun, () => {
          const { music, track } = state.shown.sleepAid
          if (music && track !== choose()) tell({ music, track: choose() })
        })
      }
      return begun
    },
    async set(change) {
      // While no music plays, a new volume is only remembered for the next start.
      if (isOnly(change, 'volume') && !state.shown.sleepAid.music) {
        remember(change)
        return 'done'
      }
      const needsLight = change.warmth !== undefined || change.brightness !== undefined
      return tell(needsLight ? { light: true, ...change } : change)
    },
  }
}
