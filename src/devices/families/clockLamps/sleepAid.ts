/*
 * Starts, changes and stops the light and music for falling asleep. A change is laid over the
 * evening as it is known: light and music from the reported mode, the rest from the last settings.
 * Changes and starts share one `inTurn`, and the settings are noted only after the lamp has
 * obeyed.
 */
import { chooseTrack } from '../../music/deviceMusic'
import type { Outcome } from '../outcome'
import { inTurn } from '../shared/inTurn'
import { eveningFrom } from '../shared/lastEvening'
import { warmColour } from '../shared/warmth'
import type { Evening, Music, SleepAid } from '../sleepAid'
import type { ClockLamp } from './lamp'
import { settingsOfAid } from './settings'

const stops = ({ light, music }: Partial<Evening>) => light === false || music === false

/** Each command carries the whole evening. `beside`: what else begins with it. */
export function sleepAidOf(
  { link, last, mode, ready, tell, settled }: ClockLamp,
  music: Music,
  beside: () => unknown = () => {},
): SleepAid {
  const known = () => (link.state === 'connected' ? mode.value : undefined)

  function now(): Evening {
    const { sleepAidLightStatus, sleepAidMusicStatus } = known() ?? {}
    return {
      ...eveningFrom(last.now),
      light: sleepAidLightStatus === 1,
      music: sleepAidMusicStatus === 1,
      repeatsOne: last.now.sleepAidCircle === 1,
    }
  }

  async function send(evening: Evening, way: 'ask' | 'askNow' = 'ask'): Promise<Outcome> {
    const { r: colorR, g: colorG, b: colorB, w: colorW } = warmColour(evening.warmth)
    const command = {
      lightSwitch: Number(evening.light),
      musicSwitch: Number(evening.music),
      colorR,
      colorG,
      colorB,
      colorW,
      brightness: evening.brightness,
      musicId: evening.track,
      volume: evening.volume,
      circle: Number(evening.repeatsOne),
      aidingTime: evening.minutes,
      smartFlag: last.now.smartFlag,
    }
    // The mode to expect afterwards: music without light gives sleepAidStatus 1, neither of them
    // gives 0.
    const outcome = await tell(() => link[way]('asistSleepOperation', command), {
      lightStatus: 0,
      sleepAidStatus: Number(evening.light || evening.music),
      sleepAidLightStatus: command.lightSwitch,
      sleepAidMusicStatus: command.musicSwitch,
      sleepAidMusicID: evening.track,
    })
    if (outcome === 'done') last.note(settingsOfAid(command, last.now))
    return outcome
  }

  async function obey(change: Partial<Evening>) {
    if (!(await ready())) return 'failed'
    // Whoever chooses a light wants to see it.
    const isChosen = change.warmth !== undefined || change.brightness !== undefined
    // The order counts: `{ warmth: 60 }` turns the light on, but `{ warmth: 60, light: false }`
    // doesn't, since the change comes last.
    return send({ ...now(), ...(isChosen && { light: true }), ...change }, stops(change) ? 'askNow' : 'ask')
  }

  async function begin(isWanted: () => boolean): Promise<Outcome> {
    if (!(await ready())) return 'failed'
    const albums = (await music.albums()) ?? []
    await settled()
    // Looked at only after all the waiting, in which the sleep aid may have begun or the wish may
    // have passed. Then nothing is sent, and it still counts as done.
    if (known()?.sleepAidStatus || !isWanted()) return 'done'
    // `last` is the track from here on and hides the settings of that name. It is played again if
    // no other can be chosen.
    const { track: last, ...evening } = now()
    beside()
    return send({ ...evening, light: true, music: true, track: chooseTrack(albums, last)?.seqid ?? last })
  }

  const { after, set } = inTurn(obey, stops)
  return {
    music,
    get now() {
      return now()
    },
    begin: (isWanted = () => true) => after(() => begin(isWanted)),
    set,
  }
}
