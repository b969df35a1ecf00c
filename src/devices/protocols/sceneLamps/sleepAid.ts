import { ALBUM, OWN_MUSIC } from '../../../platform/kit/sceneLampApi'
import type { MusicTrack } from '../../../platform/server/records'
import type { Outcome } from '../../capabilities/outcome'
import type { SleepAid, SleepAidSettings } from '../../capabilities/sleepAid'
import { sleepMusicOf } from '../../music/deviceMusic'
import { stopPhoneMusic } from '../../music/player'
import { asLastSleepAid, endChoices } from '../lastSleepAid'
import { trackList } from '../trackList'
import { warmColour } from '../warmth'
import { REPEATS, type SceneLamp, SWITCH } from './lamp'
import { sceneOf } from './scene'

const LOUDEST = 16
const END = 2

const PLAYER = { play: 1, pause: 2, volume: 3, repeat: 4 }

// Is the sleep aid on? There are several answers:
// - `state.confirmed.aid.on` is what the lamp has said. It counts when a command is sent.
// - `state.shown.aid.on` is what the user sees, with the changes that are still on their way. It counts at a tap.
// - If `state.isSure` is false, the lamp hasn't answered lately, and both may be wrong.
// - `light` and `music` in the settings only tell which parts of it are on, or are just being switched on.

/** Ends light, music and scent together. Some lamps can leave the light on. */
export async function endSleepAid(lamp: SceneLamp): Promise<Outcome> {
  const { confirmed, isSure } = lamp.state
  if (isSure && !confirmed.aid.on) return 'done'
  const switches = { lightSwitch: lamp.options.codes.aid.lightSwitchAtEnd, musicSwitch: 0, fragranceSwitch: 0 }
  const outcome = await lamp.tellNow('asistSleepOperation', { request: END, ...switches })
  // If the state is unknown, there may have been nothing to end, and a refusal doesn't matter.
  return isSure ? outcome : 'done'
}

interface More {
  /**
   * Sends the lamp the list of its built-in tracks. A new lamp refuses to play before that, or is silent. Without
   * tracks the lamp keeps its last list.
   */
  keepAlbum(tracks: Pick<MusicTrack, 'seqid'>[]): Promise<unknown>
  /** The scent that belongs to the sleep aid. */
  aroma?: {
    /** 0: the user has switched it off. */
    readonly rate: number
    /** Lets the next start switch it on again. */
    renew(): void
  }
}

/** Light, music and duration have commands of their own. Each gets its part of a change; `undefined` if it has none. */
function partOf(change: Partial<SleepAidSettings>, fields: (keyof SleepAidSettings)[]) {
  const part = Object.entries(change).filter(([name]) => fields.includes(name as keyof SleepAidSettings))
  return part.length ? (Object.fromEntries(part) as Partial<SleepAidSettings>) : undefined
}

export function sleepAidOf(lamp: SceneLamp, { keepAlbum, aroma }: More): SleepAid {
  const { device, api, link, last, state, tellNow, tell } = lamp
  const { aid, dim, sleepAidLight, sound, lightFields, musicFields } = lamp.options.codes

  const list = trackList(sleepMusicOf(device.deviceType))

  const remember = (settings: SleepAidSettings) =>
    last.remember({ ...asLastSleepAid(settings), playMode: settings.repeatsOne ? REPEATS.one : REPEATS.all })

  const scene = (settings: SleepAidSettings) => sceneOf(api(), settings, aroma?.rate)

  async function play(operation: number, settings: SleepAidSettings): Promise<Outcome> {
    const { volume, repeatsOne } = settings
    // A new phone may not have read yet which track the lamp plays.
    const musicId = settings.track || (list.choose(state.confirmed.sound.track ?? 0) ?? 0)
    const place = list.tracks.findIndex(({ seqid }) => seqid === musicId)
    const track = {
      musicType: OWN_MUSIC,
      musicId,
      albumId: ALBUM,
      currentIndex: Math.max(0, place),
      playMode: repeatsOne ? REPEATS.one : REPEATS.all,
    }
    const endData = api().musicData(musicFields(track, settings, operation === PLAYER.volume))
    const command = { operation, mode: sound.toSleep, volume: volume || 1, endData }
    const outcome = await tellNow('musicOperation', command)
    if (outcome === 'done') remember({ ...settings, track: musicId })
    return outcome
  }

  async function shine(settings: SleepAidSettings, operation: number): Promise<Outcome> {
    const { brightness, warmth } = settings
    const endData = api().lightData(sleepAidLight.lightMode, lightFields(warmColour(warmth), brightness))
    const outcome = await tellNow('ligthSwitchOpertaion', { operation, ...sleepAidLight, brightness, endData })
    if (outcome === 'done') remember(settings)
    return outcome
  }

  /** The lamp starts with a track of its own: changes to the one that the screen shows. */
  async function playChosen(): Promise<Outcome> {
    const settings = state.shown.sleepAid
    const track = list.choose(settings.track)
    return settings.music && track && track !== state.confirmed.sound.track
      ? play(PLAYER.play, { ...settings, track })
      : 'done'
  }

  /**
   * A lamp that was reset refuses all music until it has a list. While the server doesn't answer, the current track is
   * the list.
   */
  async function orWithOneTrack(send: () => Promise<Outcome>, isWanted: () => boolean): Promise<Outcome> {
    const outcome = await send()
    if (outcome !== 'failed' || list.tracks.length) return outcome
    await keepAlbum([{ seqid: state.shown.sleepAid.track }])
    return isWanted() ? send() : 'dropped'
  }

  /** If the lamp refuses the scene, the sleep aid starts anyway. */
  async function start(isWanted: () => boolean): Promise<Outcome> {
    stopPhoneMusic()
    if (state.shown.sleepAid.music) await keepAlbum(list.tracks)
    await tellNow('sceneConfig', scene(state.shown.sleepAid))
    // The user may have switched off light or music since.
    const settings = state.shown.sleepAid
    if (!isWanted() || !(settings.light || settings.music)) return 'dropped'
    const rate = aroma?.rate ?? 0
    const switches = { lightSwitch: Number(settings.light), musicSwitch: Number(settings.music) }
    const command = { request: aid.begin, ...switches, fragranceSwitch: Number(rate > 0) }
    const send = () => tellNow('asistSleepOperation', command)
    const outcome = await (settings.music ? orWithOneTrack(send, isWanted) : send())
    if (outcome !== 'done') return outcome
    remember(settings)
    if (isWanted()) await playChosen()
    return outcome
  }

  /** Switches on what the user has switched on before the phone knew that the sleep aid was running already. */
  async function join({ light, music }: Partial<SleepAidSettings>, isWanted: () => boolean): Promise<Outcome> {
    const settings = state.shown.sleepAid
    const lit = light && settings.light ? await shine(settings, SWITCH.on) : 'done'
    if (lit !== 'done' || !(music && settings.music)) return lit
    return orWithOneTrack(() => play(PLAYER.play, settings), isWanted)
  }

  /**
   * Starts the sleep aid without waiting for the server's list of tracks. `whenOn`: what to do if it turns out to run
   * already.
   */
  function begin(
    change: Partial<SleepAidSettings>,
    isWanted = () => true,
    whenOn: typeof join = async () => 'done',
  ): Promise<Outcome> {
    const begun = state.tell({
      subject: 'sleepAid',
      change,
      // A running sleep aid stays as it is.
      wish: state.shown.aid.on ? {} : { aid: { on: true }, sleepAid: change },
      ends: ['light'],
      async send(_, isStillWanted) {
        if (!isWanted()) return 'dropped'
        return state.confirmed.aid.on ? whenOn(change, isStillWanted) : start(isStillWanted)
      },
    })
    list.whenLoadedAfter(begun, catchUp)
    return begun
  }

  function catchUp() {
    const send = async () => {
      await keepAlbum(list.tracks)
      return playChosen()
    }
    state.tell({ subject: 'music', change: {}, wish: {}, send })
  }

  const isOnlyMusic = ({ aid: { on }, sleepAid, aroma }: typeof state.shown) => on && !sleepAid.light && !aroma.status

  /** Ends the sleep aid after its music, if nothing else of it is on and the lamp has to be told so. */
  async function endWithMusic() {
    const switches = { lightSwitch: 0, musicSwitch: 0, fragranceSwitch: 0 }
    if (aid.allOff !== undefined && isOnlyMusic(state.confirmed))
      await tellNow('asistSleepOperation', { request: aid.allOff, ...switches })
  }

  /**
   * Whether a change switches the light on. A new colour does. So does a new brightness, if the lamp has no command
   * that only dims.
   */
  const switchesLightOn = ({ light, warmth }: Partial<SleepAidSettings>) => light ?? (warmth !== undefined || !dim)

  function setLight(change: Partial<SleepAidSettings>): Promise<Outcome> {
    // A light that is only dimmed stays on or off.
    const light = change.light ?? (switchesLightOn(change) || state.shown.sleepAid.light)
    return state.tell({
      subject: 'sleepAid light',
      change,
      // The lamp has only one light. Once this is switched off, it is dark.
      wish: { sleepAid: { ...change, light }, ...(change.light === false && { light: { lit: false } }) },
      isUrgent: change.light === false,
      send: (change) => {
        const settings = state.shown.sleepAid
        const isLit = settings.light || state.shown.light.lit
        const operation = switchesLightOn(change) ? SWITCH.on : (dim ?? SWITCH.on)
        return shine(settings, isLit ? operation : SWITCH.off)
      },
    })
  }

  function operationFor({ music, track, repeatsOne }: Partial<SleepAidSettings>) {
    if (music === false) return PLAYER.pause
    if (music || track !== undefined) return PLAYER.play
    return repeatsOne === undefined ? PLAYER.volume : PLAYER.repeat
  }

  async function setMusic(change: Partial<SleepAidSettings>): Promise<Outcome> {
    const { sleepAid } = state.shown
    // While no music plays, a new volume is only remembered for the next start.
    const isHeard = sleepAid.music || change.music !== undefined || change.repeatsOne !== undefined
    if (!isHeard) {
      remember({ ...sleepAid, ...change })
      return 'done'
    }
    const endsAll = change.music === false && aid.allOff !== undefined && isOnlyMusic(state.shown)
    return state.tell({
      subject: 'music',
      change,
      // Then the sleep aid is over: what the user switches on next has to start it again, or would never end.
      wish: { sleepAid: change, ...(endsAll && { aid: { on: false } }) },
      isUrgent: change.music === false,
      async send(change, isWanted) {
        const operation = operationFor(change)
        const send = () => play(operation, state.shown.sleepAid)
        const outcome = await (operation === PLAYER.play ? orWithOneTrack(send, isWanted) : send())
        if (outcome === 'done' && operation === PLAYER.pause) await endWithMusic()
        return outcome
      },
    })
  }

  const setMinutes = (change: Partial<SleepAidSettings>) =>
    state.tell({
      subject: 'minutes',
      change,
      wish: { sleepAid: change },
      async send() {
        const settings = state.shown.sleepAid
        const outcome = await tellNow('sceneConfig', scene(settings))
        if (outcome === 'done') remember(settings)
        return outcome
      },
    })

  async function set(change: Partial<SleepAidSettings>): Promise<Outcome> {
    const light = partOf(change, ['light', 'warmth', 'brightness'])
    const music = partOf(change, ['music', 'track', 'volume', 'repeatsOne'])
    const minutes = partOf(change, ['minutes'])
    // Light or music that is switched on here starts the sleep aid, which ends by itself.
    const begins = light ? switchesLightOn(light) : music?.music
    if (begins && !state.shown.aid.on) return begin(light ? { ...change, light: true } : change, undefined, join)
    const outcomes = await Promise.all([
      minutes && setMinutes(minutes),
      light && setLight(light),
      music && setMusic(music),
    ])
    return outcomes.find((outcome) => outcome && outcome !== 'done') ?? 'done'
  }

  return {
    explanation: 'sleepaid_light_tips',
    music: { loudest: LOUDEST, albums: list.load },
    choices: endChoices,
    get state() {
      return state.shown.sleepAid
    },
    begin(isWanted, change) {
      // Only here: whoever pauses the music and plays it again has perhaps switched off the scent.
      if (!state.confirmed.aid.on) aroma?.renew()
      return begin({ light: true, music: true, ...change }, isWanted)
    },
    set,
    leave() {
      if (link.state === 'connected') tell('sceneConfig', scene(state.shown.sleepAid))
    },
  }
}
