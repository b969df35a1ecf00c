import { shallowRef } from 'vue'
import {
  heardMode,
  type MusicPillowApi,
  type PillowMode,
  type PillowMusic,
  type SpeakerStop,
} from '../../../platform/kit/musicPillow'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { BluetoothWay } from '../../links/overBluetooth'
import { sleepMusicOf } from '../../music/deviceMusic'
import { leaveMusicToDevice } from '../../music/player'
import { type Outcome, outcomeOf } from '../outcome'
import { type Setting, setting } from '../setting'
import { inTurn } from '../shared/inTurn'
import { followWorkMode } from '../shared/workMode'
import type { Lullaby, MusicEnd, SleepAid } from '../sleepAid'

type Link = BluetoothWay<MusicPillowApi>

const LOUDEST = 8
const PLAYS_PHONE = 2

/** What a pillow begins with that nobody has told anything. */
export const usualMusic: PillowMusic = {
  musicSwitch: 0,
  musicId: 31163,
  volume: 4,
  loop: 1,
  smartSleepAid: 0,
  sleepAidStopDuration: 45,
  lightSwitch: 0,
  r: 0,
  g: 0,
  b: 0,
  w: 0,
  brightness: 0,
}

/** Its own music. The pillow always gets all of its settings. */
export function pillowMusic(link: Link, { deviceType }: BoundDevice) {
  const settings = shallowRef(usualMusic)
  const { mode, look, hear, obey } = followWorkMode<PillowMode>(
    link,
    () => link.ask('getWorkMode', { timeout: 1000, _retryTimes: 2 }),
    ({ sleepAidMusicId, sleepAidVolume, loop }) => {
      const { musicId, volume, loop: looped } = settings.value
      settings.value = {
        ...settings.value,
        musicId: sleepAidMusicId || musicId,
        volume: sleepAidVolume || volume,
        loop: loop ?? looped,
      }
    },
  )

  async function read() {
    const answer = await link.ask('getSleepAidOperation', { timeout: 1000, _retryTimes: 2 })
    if (answer.ok) settings.value = answer.data
    await look()
    return answer.ok && mode.value !== undefined
  }

  /** Only whoever opens its pages wants to know this: the home page needs the link for the sleeper. */
  let told: Promise<boolean> | undefined
  link.whileConnected((api) => {
    api.registDeviceWorkModeCallback(heardMode(hear))
    // What is known of it may have ended while it was away.
    if (mode.value) told = read()
    return () => {
      told = undefined
      api.registDeviceWorkModeCallback(() => true)
    }
  })

  async function ready() {
    if (!(await link.connect())) return false
    const reading = told ?? read()
    told = reading
    const isTold = await reading
    if (!isTold && told === reading) told = undefined
    return isTold
  }

  const known = () => (link.state === 'connected' ? mode.value : undefined)

  function now(): Required<Omit<Lullaby, 'repeatsOne'>> {
    const { musicId, volume, loop, smartSleepAid, sleepAidStopDuration } = settings.value
    return {
      music: known()?.sleepAidMusictStatus === 1,
      track: musicId,
      volume: volume || usualMusic.volume,
      minutes: sleepAidStopDuration,
      asleep: smartSleepAid === 1,
      repeatsAll: loop !== 0,
    }
  }

  async function send(change: Partial<Lullaby>): Promise<Outcome> {
    if (!(await ready())) return 'failed'
    const { music, track, volume, minutes, asleep, repeatsAll } = { ...now(), ...change }
    const evening = {
      ...settings.value,
      musicSwitch: Number(music),
      musicId: track,
      volume,
      loop: Number(repeatsAll),
      smartSleepAid: Number(asleep),
      sleepAidStopDuration: minutes,
    }
    const way = change.music === false ? 'askNow' : 'ask'
    const outcome = await obey(() => link[way]('sleepAidOperation', { ...evening, timeout: 3000 }), {
      sleepAidMusictStatus: evening.musicSwitch,
      sleepAidMusicId: track,
      sleepAidVolume: volume,
      loop: evening.loop,
      ...(music && { bleStatus: 0 }),
    })
    if (outcome === 'done') settings.value = evening
    return outcome
  }

  const sleepAid: SleepAid = {
    music: {
      loudest: LOUDEST,
      albums: sleepMusicOf(deviceType),
      get endsPhone() {
        return known()?.bleStatus === PLAYS_PHONE
      },
    },
    get now() {
      return now()
    },
    /** It plays only once its user asks for that, but the phone is silent by then. */
    async begin() {
      leaveMusicToDevice()
      return 'done'
    },
    set: inTurn(send, ({ music }) => music === false).set,
  }
  return { ready, sleepAid }
}

/** When it ends what a phone plays over it. */
export function speakerStop(link: Link): Setting<MusicEnd> {
  const read = ({ operation, duration }: SpeakerStop): MusicEnd => ({ minutes: duration, asleep: operation === 1 })
  const store = async ({ minutes, asleep }: MusicEnd) =>
    outcomeOf(await link.ask('smartStopPlay', { operation: Number(asleep), duration: minutes, timeout: 1000 }))

  return setting<MusicEnd>(async () => {
    const answer = await link.ask('getSmartStopPlay', { timeout: 1000 })
    if (!answer.ok) return undefined
    const end = read(answer.data)
    if (end.minutes) return end
    // A new pillow would play on.
    const usual = { ...end, minutes: usualMusic.sleepAidStopDuration }
    return (await store(usual)) === 'done' ? usual : undefined
  }, store)
}
