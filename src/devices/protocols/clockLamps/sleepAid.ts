import type { Outcome } from '../../capabilities/outcome'
import type { Music, SleepAid, SleepAidSettings } from '../../capabilities/sleepAid'
import { endChoices } from '../lastSleepAid'
import { trackList } from '../trackList'
import { warmColour } from '../warmth'
import { type ClockLamp, clockOutcome } from './lamp'
import { sleepAidSettingsFrom } from './settings'

/** Each command contains all settings of the sleep aid. */
async function tellNow({ link, last, forNextStart }: ClockLamp, settings: SleepAidSettings): Promise<Outcome> {
  const { r: colorR, g: colorG, b: colorB, w: colorW } = warmColour(settings.warmth)
  const command = {
    lightSwitch: Number(settings.light),
    musicSwitch: Number(settings.music),
    colorR,
    colorG,
    colorB,
    colorW,
    brightness: settings.brightness,
    musicId: settings.track,
    volume: settings.volume,
    circle: Number(settings.repeatsOne),
    aidingTime: settings.minutes,
    smartFlag: last.settings.smartFlag,
  }
  const outcome = clockOutcome(await link.askNow('asistSleepOperation', command))
  if (outcome !== 'done') return outcome
  last.remember(sleepAidSettingsFrom(command, last.settings))
  forNextStart.value = {}
  return outcome
}

const runs = ({ light, music }: SleepAidSettings) => light || music

/** A running sleep aid has to be ended before another light is switched on. */
export async function endSleepAid(lamp: ClockLamp): Promise<Outcome> {
  const { confirmed, isSure } = lamp.state
  if (isSure && !runs(confirmed.sleepAid)) return 'done'
  return tellNow(lamp, { ...confirmed.sleepAid, light: false, music: false })
}

/** `beside`: starts what else belongs to the sleep aid. */
export function sleepAidOf(lamp: ClockLamp, music: Music, beside: () => unknown = () => {}): SleepAid {
  const { state, forNextStart } = lamp
  const list = trackList(music.albums)

  /**
   * A command without light and music darkens and silences the clock, also while its alarm rings or its lamp is on.
   * Then other settings wait for the next start.
   */
  async function send(change: Partial<SleepAidSettings>): Promise<Outcome> {
    const { sleepAid: settings, light } = state.shown
    const isStop = change.light === false || change.music === false
    // Without a sleep aid, this is the sound of an alarm.
    const isInUse = light.lit || state.reported?.sleepAidMusicID
    if (runs(settings) || isStop || !isInUse) return tellNow(lamp, settings)
    forNextStart.value = { ...forNextStart.value, ...change }
    return 'done'
  }

  function tell(change: Partial<SleepAidSettings>, isWanted = () => true) {
    const begins = change.light || change.music
    return state.tell({
      subject: 'sleepAid',
      change,
      wish: { sleepAid: change, aid: { on: runs({ ...state.shown.sleepAid, ...change }) } },
      ends: begins ? ['light'] : [],
      isUrgent: change.light === false || change.music === false,
      send: async (change) => (isWanted() ? send(change) : 'dropped'),
    })
  }

  return {
    music: { ...music, albums: list.load },
    choices: endChoices,
    get state() {
      return state.shown.sleepAid
    },
    async begin(isWanted, change) {
      if (!(await state.ready())) return 'failed'
      if (state.shown.aid.on) return 'done'
      const choose = () => list.choose(state.shown.sleepAid.track) ?? state.shown.sleepAid.track
      const begun = tell({ light: true, music: true, track: choose(), ...change }, isWanted)
      beside()
      list.whenLoadedAfter(begun, () => {
        const { music, track } = state.shown.sleepAid
        if (music && track !== choose()) tell({ track: choose() })
      })
      return begun
    },
    /** A new colour or brightness also switches the light on. */
    set: (change) =>
      tell(change.warmth === undefined && change.brightness === undefined ? change : { light: true, ...change }),
  }
}
