/*
 * Runs the evening programme of light, music and, where `scent` is given, scent. `now` joins what
 * the lamp reports with the settings last noted, and `set` lays a change over that and sends it to
 * `keepScene`, `begin`, `shine` or `play`. An evening is remembered only once the lamp has obeyed,
 * or when a change merely counts for later. `begin` and `set` queue through `wish`, so they don't
 * overlap with each other or with wishes for other light. `endSleepAid` stands apart, for whoever
 * needs the programme over first.
 */
import { ALBUM, LAMP_LIGHT, OWN_MUSIC } from '../../../platform/kit/sceneLampApi'
import type { MusicTrack } from '../../../platform/server/records'
import { chooseTrack, sleepMusicOf } from '../../music/deviceMusic'
import { leaveMusicToDevice } from '../../music/player'
import type { Outcome } from '../outcome'
import { asLastEvening, eveningFrom } from '../shared/lastEvening'
import { warmColour } from '../shared/warmth'
import type { Evening, SleepAid } from '../sleepAid'
import { FIRST_SOUND, type SceneLamp } from './lamp'

const LOUDEST = 16
const USUAL_MINUTES = 30
const USUAL_RATE = 2

const PLAYER = { play: 1, pause: 2, volume: 3, repeat: 4 }
const REPEATS = { all: 0, one: 2 }

export const helpsSleep = ({ mode }: SceneLamp) => mode.value?.sleepAssistStatus === 1

/** Light and music end together, but for a light that some lamps can leave on. */
export async function endSleepAid(lamp: SceneLamp): Promise<Outcome> {
  // Without a running programme nothing is sent, so this can be called ahead of any change of
  // light.
  if (!helpsSleep(lamp)) return 'done'
  const switches = { lightSwitch: lamp.manner.codes.aid.leavesLight, musicSwitch: 0, fragranceSwitch: 0 }
  const then = { sleepAssistStatus: 0, lightStatus: LAMP_LIGHT.off, musicStatus: 0 }
  return lamp.stop('asistSleepOperation', { request: 2, ...switches }, then)
}

interface More {
  /** Tells the lamp which tracks are its own. */
  keepAlbum(tracks: MusicTrack[]): Promise<unknown>
  /** What comes along in an evening. */
  scent?: {
    /** 0: none is wanted. */
    readonly rate: number
    /** A new evening begins with it, whatever the last one was like. */
    renew(): void
  }
}

export function sleepAidOf(lamp: SceneLamp, { keepAlbum, scent }: More): SleepAid {
  const { device, api, link, last, mode, ready, tell, stop, wish } = lamp
  const { aid, dim, eveningLight, sound } = lamp.manner.codes
  const albums = sleepMusicOf(device.deviceType)
  const tracks = async () => ((await albums()) ?? []).flatMap(({ localMusic }) => localMusic)

  function now(): Evening {
    const does = link.state === 'connected' ? mode.value : undefined
    // Nobody sleeps by the sound of an alarm.
    const music = does?.musicStatus === 1 && does.musicId < FIRST_SOUND
    // The report counts only while sleep music plays; otherwise track and volume come from the
    // last settings.
    const evening = eveningFrom(last.now, music ? does : undefined)
    return {
      ...evening,
      minutes: evening.minutes || USUAL_MINUTES,
      light: Boolean(does?.lightStatus) && helpsSleep(lamp),
      music,
      repeatsOne: last.now.playMode === REPEATS.one,
    }
  }

  const remember = (evening: Evening) =>
    last.note({ ...asLastEvening(evening), playMode: evening.repeatsOne ? REPEATS.one : REPEATS.all })

  /** The lamp keeps what it does in the evening, also for its own key. */
  function keepScene({ light, music, volume, brightness, warmth, minutes }: Evening) {
    // With a rate of 0 the scent is switched off, but `rate` is still sent as 2. Lamps without
    // scent get neither field.
    const sleepAssistModel = api().sleepAssistModel({
      sleepSwitch: 1,
      lightSwitch: Number(light),
      musicSwitch: Number(music),
      volume,
      brightness,
      ...warmColour(warmth),
      smartStop: 0,
      aidingTime: minutes,
      ...(scent && { aromaSwitch: Number(scent.rate > 0), rate: scent.rate || USUAL_RATE }),
    })
    const sceneData = api().sleepSceneContentData({
      sceneId: 100,
      enable: 1,
      sceneType: 0,
      monitorSwitch: 0,
      monitorType: 0,
      monitorDeviceId: '',
      assistSwitch: 1,
      sleepAssistModel,
      alarmSwitch: 1,
    })
    return tell('sceneConfig', { number: 1, sceneData })
  }

  async function play(operation: number, evening: Evening): Promise<Outcome> {
    const { track: musicId, volume, repeatsOne } = evening
    const circle = repeatsOne ? REPEATS.one : REPEATS.all
    // The third track gives index 2. A track not in the albums gives -1, which is sent as 0.
    const place = (await tracks()).findIndex(({ seqid }) => seqid === musicId)
    // The aroma light has other words for it, and wants all of them each time.
    const repeats = scent ? { cycle: Number(repeatsOne), volum: volume || 1 } : { circle }
    const ownMusic = {
      musicType: OWN_MUSIC,
      musicId,
      ...repeats,
      albumId: ALBUM,
      currentIndex: Math.max(0, place),
      playMode: circle,
    }
    // A change of volume needs no album or place, except where the lamp has scent.
    const music = operation === PLAYER.volume && !scent ? { musicType: 0, musicId, circle } : ownMusic
    // What the known mode becomes when the lamp obeys, picked by operation: a pause changes only
    // `musicStatus`, and a new volume leaves the track alone.
    const then = {
      [PLAYER.play]: { musicStatus: 1, musicId, volume },
      [PLAYER.pause]: { musicStatus: 0 },
      [PLAYER.volume]: { volume },
      [PLAYER.repeat]: { playMode: circle },
    }[operation]
    const endData = api().musicData(music)
    const outcome = await tell('musicOperation', { operation, mode: sound.toSleep, volume: volume || 1, endData }, then)
    if (outcome === 'done') remember(evening)
    if (outcome === 'done' && operation === PLAYER.pause) await lapse()
    return outcome
  }

  /** The music was all that was left. */
  async function lapse() {
    const { lightStatus, aromaStatus } = mode.value ?? {}
    // Only for lamps with a code for it, and only while the programme runs with neither light nor
    // scent: with either still on, it goes on without music.
    if (aid.lapse === undefined || !helpsSleep(lamp) || lightStatus || aromaStatus) return
    const switches = { lightSwitch: 0, musicSwitch: 0, fragranceSwitch: 0 }
    await stop('asistSleepOperation', { request: aid.lapse, ...switches }, { sleepAssistStatus: 0 })
  }

  // `on` is the operation for a lit light: 1 lights it, the `dim` code only changes its
  // brightness. With `evening.light` false, 0 is sent whatever `on` says.
  async function shine(evening: Evening, on = 1): Promise<Outcome> {
    const { light, brightness, warmth } = evening
    const colour = warmColour(warmth)
    const outcome = await tell(
      'ligthSwitchOpertaion',
      {
        operation: light ? on : 0,
        ...eveningLight,
        brightness,
        endData: api().lightData(eveningLight.lightMode, { ...colour, ...(scent && { brightness }) }),
      },
      {
        lightStatus: light ? LAMP_LIGHT.sleepAid : LAMP_LIGHT.off,
        ...(light && { lightBrightness: brightness, ...colour }),
      },
    )
    if (outcome === 'done') remember(evening)
    return outcome
  }

  /** What the player shows is what plays: the lamp begins with a track of its own. */
  async function start(evening: Evening): Promise<Outcome> {
    const { light, music } = evening
    const rate = scent?.rate ?? 0
    const switches = { lightSwitch: Number(light), musicSwitch: Number(music), fragranceSwitch: Number(rate > 0) }
    const outcome = await tell(
      'asistSleepOperation',
      { request: aid.begin, ...switches },
      {
        sleepAssistStatus: 1,
        lightStatus: light ? LAMP_LIGHT.sleepAid : LAMP_LIGHT.off,
        musicStatus: Number(music),
        ...warmColour(evening.warmth),
        lightBrightness: evening.brightness,
        ...(scent && { aromaStatus: rate }),
      },
    )
    if (outcome !== 'done') return outcome
    remember(evening)
    const track = music && chooseTrack((await albums()) ?? [], evening.track)?.seqid
    // If the chosen track is already the one in the lamp's mode, or no music is wanted, the start
    // is the whole job. Otherwise the player is switched over, and its outcome is what the caller
    // gets.
    return track && track !== mode.value?.musicId ? play(PLAYER.play, { ...evening, track }) : outcome
  }

  /** Scene and album first; a lamp that refuses one of them begins all the same. */
  async function begin(evening: Evening, isWanted = () => true): Promise<Outcome> {
    // Asked anew before each step, since each wait gives the user time to choose something else or
    // leave.
    if (isWanted()) leaveMusicToDevice()
    if (isWanted()) await keepScene(evening)
    if (isWanted()) await keepAlbum(await tracks())
    // Whoever has asked for other light meanwhile has left.
    if (!isWanted()) return 'done'
    // A programme that is already running isn't started again; it only had its scene and album
    // renewed.
    return helpsSleep(lamp) ? 'done' : start(evening)
  }

  async function set(change: Partial<Evening>): Promise<Outcome> {
    if (!(await ready())) return 'failed'
    const before = now()
    const evening = { ...before, ...change }
    // A new duration goes into the scene alone, so anything else in the same change is remembered
    // but not sent as a command of its own.
    if (change.minutes !== undefined) {
      const outcome = await keepScene(evening)
      if (outcome === 'done') remember(evening)
      return outcome
    }
    const { light, warmth, brightness } = change
    const isLight = [light, warmth, brightness].some((value) => value !== undefined)
    // Whoever chooses a light wants to see it; but where it can be dimmed, that lights none.
    const lights = warmth !== undefined || !dim || before.light
    // An explicit `light` wins. Otherwise, on a dark lamp that can be dimmed, a brightness of 40
    // leaves the light off: `shine` sends 0 and the 40 is remembered. A new warmth would light it.
    if (isLight) evening.light = light ?? lights
    // Whatever begins here ends by itself.
    if (!helpsSleep(lamp) && (isLight ? evening.light : change.music)) return begin(evening)
    // A change with a brightness in it uses the lamp's `dim` code; without such a code `dim` is
    // undefined and the default of 1 applies.
    if (isLight) return shine(evening, brightness === undefined ? 1 : dim)
    if (change.music !== undefined) return play(change.music ? PLAYER.play : PLAYER.pause, evening)
    if (change.repeatsOne !== undefined) return play(PLAYER.repeat, evening)
    // The volume goes out only while music plays. This also catches a new track, which is sent
    // here with the volume operation.
    if (before.music) return play(PLAYER.volume, evening)
    // Counts from the next track on.
    remember(evening)
    return 'done'
  }

  return {
    music: { loudest: LOUDEST, albums },
    get now() {
      return now()
    },
    begin: (isHere = () => true) =>
      wish('sleep', async (isWanted) => {
        if (!(await ready())) return 'failed'
        // The scent is renewed before `now` and `begin` read its rate, and only for a new evening:
        // a running one keeps the scent it has.
        if (!helpsSleep(lamp)) scent?.renew()
        // A running programme is taken as it is; a new one begins with both light and music.
        // `isHere` lets the caller call off the remaining steps, just as a wish for other light
        // does.
        return begin(helpsSleep(lamp) ? now() : { ...now(), light: true, music: true }, () => isWanted() && isHere())
      }),
    set: (change) => wish('sleep', () => set(change)),
    leave() {
      // Skips `ready` and the queue: a lamp that is out of reach isn't connected to just to store
      // the scene, and nobody waits for the answer.
      if (link.state === 'connected') keepScene(now())
    },
  }
}
