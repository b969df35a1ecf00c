import { shallowRef } from 'vue'
import {
  type MusicPillowApi,
  modeListener,
  type PillowMode,
  type PillowMusic,
  type SpeakerStop,
} from '../../../platform/kit/musicPillow'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { outcomeOf } from '../../capabilities/outcome'
import { type Setting, setting } from '../../capabilities/setting'
import type { EndChoices, MusicEnd, SleepAid, SleepMusic } from '../../capabilities/sleepAid'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { sleepMusicOf } from '../../music/deviceMusic'
import { stopPhoneMusic } from '../../music/player'
import { deviceState } from '../../state/deviceState'

type Link = BluetoothConnection<MusicPillowApi>

const LOUDEST = 8
const PLAYS_PHONE = 2

/** The settings of a new pillow. */
export const defaultMusic: PillowMusic = {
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

/** What the user can choose for `sleepAidStopDuration`, and for music from a phone. */
const choices = { minutes: [15, 30, 45, 60] }

interface Shown {
  sleepAid: Required<Omit<SleepMusic, 'repeatsOne'>>
  speaker: { playsPhone: boolean }
}

/** The pillow's own music. Each command contains all settings. */
export function pillowMusic(link: Link, { deviceType }: BoundDevice) {
  /** Whether the settings were read on this connection. */
  let isKnown = false
  const settings = shallowRef(defaultMusic)

  async function readSettings() {
    const answer = await link.askNow('getSleepAidOperation', { timeout: 1000, _retryTimes: 2 })
    if (!answer.ok) return
    settings.value = answer.data
    isKnown = true
    // The pillow may play another track than the stored one, and may have told that first.
    if (state.reported) remember(state.reported)
  }

  function show(mode?: PillowMode): Shown {
    const { musicId, volume, loop, smartSleepAid, sleepAidStopDuration } = settings.value
    return {
      sleepAid: {
        music: mode?.sleepAidMusictStatus === 1,
        track: musicId,
        volume: volume || defaultMusic.volume,
        minutes: sleepAidStopDuration,
        asleep: smartSleepAid === 1,
        repeatsAll: loop !== 0,
      },
      speaker: { playsPhone: mode?.bleStatus === PLAYS_PHONE },
    }
  }

  function remember({ sleepAidMusicId, sleepAidVolume, loop }: PillowMode) {
    const { musicId, volume, loop: looped } = settings.value
    settings.value = {
      ...settings.value,
      musicId: sleepAidMusicId || musicId,
      volume: sleepAidVolume || volume,
      loop: loop ?? looped,
    }
  }

  const state = deviceState<PillowMode, Shown>(link, {
    ask: () => link.askNow('getWorkMode', { timeout: 1000, _retryTimes: 2 }),
    show,
    remember,
    doing: ({ sleepAidMusictStatus, sleepAidMusicId, alarmStatus }) => ({
      light: 0,
      sound: (sleepAidMusictStatus && sleepAidMusicId) || 0,
      aid: 0,
      alarm: alarmStatus ?? 0,
    }),
    readMore: readSettings,
  })

  // The state is only read again if a page has needed it before. The home page needs the connection for live data.
  link.whileConnected((api) => {
    api.registDeviceWorkModeCallback(modeListener(() => state.reported && state.onPush()))
    // The music may have ended since the connection was lost.
    if (state.reported) state.greet()
    return () => {
      isKnown = false
      api.registDeviceWorkModeCallback(() => true)
    }
  })

  const ready = async () => (await state.ready()) && isKnown && state.reported !== undefined

  async function send(change: Partial<SleepMusic>) {
    // Switching off doesn't wait for the settings.
    if (!isKnown && change.music !== false) await readSettings()
    if (!isKnown && change.music !== false) return 'failed'
    const { music, track, volume, minutes, asleep, repeatsAll } = state.shown.sleepAid
    const sent = {
      ...settings.value,
      musicSwitch: Number(music),
      musicId: track,
      volume,
      loop: Number(repeatsAll),
      smartSleepAid: Number(asleep),
      // After an interruption only a rest is left. The pillow takes no other numbers than the choices.
      sleepAidStopDuration: choices.minutes.find((end) => end >= minutes) ?? minutes,
    }
    const outcome = outcomeOf(await link.askNow('sleepAidOperation', { ...sent, timeout: 3000 }))
    if (outcome === 'done') settings.value = sent
    return outcome
  }

  const sleepAid: SleepAid = {
    music: {
      loudest: LOUDEST,
      albums: sleepMusicOf(deviceType),
      get endsPhone() {
        return state.shown.speaker.playsPhone
      },
    },
    choices,
    get state() {
      return state.shown.sleepAid
    },
    /** Only stops the phone's music. The pillow starts when the user taps on its player. */
    async begin() {
      stopPhoneMusic()
      return 'done'
    },
    set: (change) =>
      state.tell({
        subject: 'music',
        change,
        wish: {
          sleepAid: change as Partial<Shown['sleepAid']>,
          ...(change.music && { speaker: { playsPhone: false } }),
        },
        isUrgent: change.music === false,
        send,
      }),
  }
  return { ready, sleepAid, preview: state.preview, tellPreview: state.tellPreview }
}

/** When the pillow stops music from a phone. */
export function speakerStop(link: Link): Setting<MusicEnd> & EndChoices {
  const read = ({ operation, duration }: SpeakerStop): MusicEnd => ({ minutes: duration, asleep: operation === 1 })
  const store = async ({ minutes, asleep }: MusicEnd) =>
    outcomeOf(await link.ask('smartStopPlay', { operation: Number(asleep), duration: minutes, timeout: 1000 }))

  const end = setting<MusicEnd>(async () => {
    const answer = await link.ask('getSmartStopPlay', { timeout: 1000 })
    if (!answer.ok) return undefined
    const end = read(answer.data)
    if (end.minutes) return end
    // A new pillow has no limit, and would play all night.
    const usual = { ...end, minutes: defaultMusic.sleepAidStopDuration }
    return (await store(usual)) === 'done' ? usual : undefined
  }, store)
  return Object.assign(end, { choices })
}
