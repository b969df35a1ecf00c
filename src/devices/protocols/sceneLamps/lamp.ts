import { kit } from '../../../platform/kit/kit'
import type { LampColour } from '../../../platform/kit/lampColour'
import { isMessage } from '../../../platform/kit/lampsNearby'
import type { Readers, Sent } from '../../../platform/kit/operation'
import {
  LAMP_LIGHT,
  NEW_WORK_MODE,
  type SceneLampApi,
  type SceneLampMode,
  type SceneMusic,
} from '../../../platform/kit/sceneLampApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { Shine } from '../../capabilities/light'
import { type Outcome, outcomeOf } from '../../capabilities/outcome'
import type { SleepAidSettings } from '../../capabilities/sleepAid'
import { type BluetoothConnection, BluetoothLink, withBase } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import { deviceState } from '../../state/deviceState'
import type { AromaStatus } from '../aroma'
import { tellUserAndTime } from '../lampNearby'
import type { LastSettings } from '../lastSettings'
import { sleepAidFrom } from '../lastSleepAid'
import { defaultSettings, type SceneLampSettings, sleepAidSettingsFrom } from './settings'
import type { LampAnswer } from './syncedList'

/** Some lamps need the brightness with the colour. */
type LightData = (LampColour & { brightness?: number }) | { fluxaySeqid: 2 }

/** How the user can choose a light, and what the phone remembers of it. */
export interface LightChoice {
  palettes: Shine['palette'][]
  /** The current light, or the last one. */
  now(): Pick<Shine, 'palette' | 'preset' | 'colour'>
  /** The light in the form that the lamp expects. */
  encode(shine: Shine): { lightMode: number; light: LightData; brightness: number }
  remember(shine: Shine): void
  /** Remembers the light that the lamp has reported. */
  adopt(mode: SceneLampMode): void
}

/** A track of the lamp's own music, in the list that the phone has sent. */
type OwnTrack = Required<Pick<SceneMusic, 'musicType' | 'musicId' | 'albumId' | 'currentIndex' | 'playMode'>>

/** The numbers and fields that differ between the lamps. */
export interface Codes {
  aid: {
    /** The number that starts the sleep aid. */
    begin: number
    /** The `lightSwitch` of the command that ends it; 1 if the light may stay on. */
    lightSwitchAtEnd: number
    /**
     * The number that tells the lamp that light, music and scent of the sleep aid are all off. Missing for a lamp that
     * notices this itself.
     */
    allOff?: number
  }
  /**
   * Changes the brightness without switching the light on. On lamps that lack it, a new brightness also switches it on.
   */
  dim?: number
  sleepAidLight: { mode: number; lightMode: number }
  /** The `mode` of a sound for an alarm and of one for the evening, and the `operation` that ends an alarm's sound. */
  sound: { toWake: number; toSleep: number; stop: number }
  /** The fields for the light and the music of the sleep aid. `isVolume`: the same track only gets another volume. */
  lightFields(colour: LampColour, brightness: number): LampColour & { brightness?: number }
  musicFields(track: OwnTrack, settings: SleepAidSettings, isVolume: boolean): SceneMusic
}

interface LampOptions<Api extends SceneLampApi> {
  api: () => Api
  readers: Readers<Api>
  last: Omit<LastSettings<SceneLampSettings>, 'reset'>
  choice: LightChoice
  codes: Codes
}

export type SceneLamp<Api extends SceneLampApi = SceneLampApi> = ReturnType<typeof sceneLamp<Api>>

/** The lowest number of an alarm sound. Sleep music has lower numbers. */
export const FIRST_SOUND = 31001

/** The `alarmStatus` while an alarm is being previewed. */
export const PREVIEWS = 3

/** The lamp's numbers for switching its light. */
export const SWITCH = { off: 0, on: 1 }

/** The values of `playMode`. */
export const REPEATS = { all: 0, one: 2 }

/** What screens show of a lamp. */
interface Shown {
  light: Shine
  sleepAid: SleepAidSettings
  /** Whether the sleep aid is on, also if that is only its scent. */
  aid: { on: boolean }
  aroma: AromaStatus
  /** The track that the lamp plays, or would play now. */
  sound: { track?: number }
}

/** After a preview the lamp would no longer play the track of the sleep aid. */
export const unknownTrack = { sound: { track: undefined } }

/** What changes when the sleep aid ends. */
export const sleepAidOff = { aid: { on: false }, sleepAid: { light: false, music: false } }

/** A Bluetooth lamp that stores a scene for the evening, with its state. */
export function sceneLamp<Api extends SceneLampApi>(device: BoundDevice, options: LampOptions<Api>) {
  const { api, readers, last, choice } = options
  const link: BluetoothConnection<Api> = new BluetoothLink<Api>(device, {
    api,
    readers,
    infoCall: 'getSystemInfo',
    matches: hasSerialNumber(device),
    logIn: tellUserAndTime,
  })
  const shared = withBase<SceneLampApi, Api>(link)

  const plays = (mode?: SceneLampMode) => mode?.musicStatus === 1 && mode.musicId < FIRST_SOUND

  function show(mode?: SceneLampMode): Shown {
    const on = mode?.sleepAssistStatus === 1
    const settings = sleepAidFrom(last.settings, plays(mode) ? mode : undefined)
    return {
      light: { lit: mode?.lightStatus === LAMP_LIGHT.light && !on, ...choice.now(), brightness: last.settings.BRI },
      sleepAid: {
        ...settings,
        minutes: settings.minutes || defaultSettings.sleepAidDuration,
        light: Boolean(mode?.lightStatus) && on,
        music: plays(mode),
        repeatsOne: last.settings.playMode === REPEATS.one,
      },
      aid: { on },
      aroma: { status: mode?.aromaStatus },
      sound: { track: mode?.musicId },
    }
  }

  /** The light and the sound of an alarm don't count as the user's choice. */
  function remember(mode: SceneLampMode) {
    if (mode.musicStatus === 1 && mode.musicId >= FIRST_SOUND) return
    if (mode.sleepAssistStatus === 1) last.remember(sleepAidSettingsFrom(mode, last.settings))
    else if (mode.lightStatus === LAMP_LIGHT.light) choice.adopt(mode)
  }

  const state = deviceState<SceneLampMode, Shown>(link, {
    ask: () => shared.askNow('queryWorkMode', {}),
    show,
    off: { light: { light: { lit: false } }, sleepAid: sleepAidOff },
    doing: ({ lightStatus, musicStatus, musicId, sleepAssistStatus, alarmStatus }) => ({
      light: lightStatus,
      sound: musicStatus && musicId,
      aid: sleepAssistStatus,
      alarm: alarmStatus === PREVIEWS ? 'tried' : undefined,
    }),
    remember,
  })

  shared.whileConnected((lamp) => {
    lamp.registerPostMsgHanlder((message) => {
      if (isMessage(message, device.deviceType, NEW_WORK_MODE)) state.onPush()
    })
    state.greet()
    return () => lamp.registerPostMsgHanlder(() => {})
  })

  /** Doesn't reconnect: by then the user may want something else. */
  const askNow = async <Name extends keyof Api>(name: Name, record: Sent<Api, Name>) =>
    link.state === 'connected'
      ? link.askNow(name, record)
      : ({ ok: false, code: kit().BLE_RET.status.timeout } as const)

  /** Sends a command past the queue, as a step of the one that is running. */
  const tellNow = async <Name extends keyof Api>(name: Name, record: Sent<Api, Name>): Promise<Outcome> =>
    outcomeOf(await askNow(name, record))

  /** Stores something in the lamp. `alsoDone`: the code of a refusal which means that there was nothing to do. */
  const write = <Name extends keyof Api>(name: Name, record: Sent<Api, Name>, alsoDone?: number): Promise<LampAnswer> =>
    link.queue.afterCommands(async () => {
      const answer = await askNow(name, record)
      if (answer.ok || answer.code === alsoDone) return 'done'
      return answer.code === kit().BLE_RET.status.timeout || link.state !== 'connected' ? 'silent' : 'refused'
    })

  /** Sends a command once all earlier ones are done. */
  const tell: typeof tellNow = (...command) => link.queue.afterCommands(() => tellNow(...command))

  return { device, options, api, link, last, state, tellNow, tell, write }
}
