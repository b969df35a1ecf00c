import { kit } from '../../../platform/kit/kit'
import type { LampColour } from '../../../platform/kit/lampColour'
import { isMessage } from '../../../platform/kit/lampsNearby'
import type { Readers, Sent } from '../../../platform/kit/operation'
import {
  ALARM_OPERATION,
  LAMP_LIGHT,
  NEW_WORK_MODE,
  type SceneLampApi,
  type SceneLampMode,
} from '../../../platform/kit/sceneLampApi'
import type { Shine } from '../../capabilities/light'
import { type Outcome, outcomeOf } from '../../capabilities/outcome'
import type { Evening } from '../../capabilities/sleepAid'
import type { BoundDevice } from '../../kinds/boundDevice'
import { type BluetoothConnection, BluetoothLink } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import { deviceState } from '../deviceState'
import { tellUserAndTime } from '../lampNearby'
import { eveningFrom } from '../lastEvening'
import type { LastSettings } from '../lastSettings'
import type { Scent } from '../scent'
import type { Heard } from './books'
import { type SceneLampSettings, settingsOfAid } from './settings'

/** Some lamps want the brightness along with the colour. */
type LightData = (LampColour & { brightness?: number }) | { fluxaySeqid: 2 }

/** How its user chooses a light, and what outlasts the day of that. */
export interface LightChoice {
  palettes: Shine['palette'][]
  /** What shines, or shone last. */
  now(): Pick<Shine, 'palette' | 'preset' | 'colour'>
  /** As the lamp is told. */
  tell(shine: Shine): { lightMode: number; light: LightData; brightness: number }
  note(shine: Shine): void
  /** The lamp has told what shines. */
  hear(mode: SceneLampMode): void
}

/** The lamps' own numbers for what all of them do. */
export interface Codes {
  /**
   * How what helps somebody to fall asleep begins, and whether its light may outlast it. `lapse` tells a lamp of its
   * own that nothing is left of it.
   */
  aid: { begin: number; leavesLight: number; lapse?: number }
  /** Only dims a light, and lights none. Where there is no such thing a new brightness is seen at once. */
  dim?: number
  eveningLight: { mode: number; lightMode: number }
  sound: { toWake: number; toSleep: number; ends: number }
}

export interface Manner<Api extends SceneLampApi> {
  api: () => Api
  readers: Readers<Api>
  last: Omit<LastSettings<SceneLampSettings>, 'reset'>
  choice: LightChoice
  codes: Codes
}

export type SceneLamp<Api extends SceneLampApi = SceneLampApi> = ReturnType<typeof sceneLamp<Api>>

/** The first sound that wakes; what helps to sleep comes before it. */
export const FIRST_SOUND = 31001

/** What it says of its alarms while its user only tries one. */
export const PREVIEWS = 3

/** 2: the same track again. */
export const REPEATS = { all: 0, one: 2 }
const USUAL_MINUTES = 30

/** What screens show of a lamp. */
interface Shown {
  light: Shine
  sleepAid: Evening
  /** It helps its user to fall asleep, if only by its scent. */
  aid: { on: boolean }
  scent: Scent
  /** The number of what it plays, or would play now. */
  sound: { track?: number }
}

/** What its user only tries takes the place of the evening's music. */
export const otherSound = { sound: { track: undefined } }

/** Once another light shines. */
export const aidOver = { aid: { on: false }, sleepAid: { light: false, music: false } }

/** One lamp nearby that keeps a scene for the evening, and what is known of it. */
export function sceneLamp<Api extends SceneLampApi>(device: BoundDevice, manner: Manner<Api>) {
  const { api, readers, last, choice } = manner
  const link: BluetoothConnection<Api> = new BluetoothLink<Api>(device, {
    api,
    readers,
    infoCall: 'getSystemInfo',
    matches: hasSerialNumber(device),
    logIn: tellUserAndTime,
  })
  // All of them understand this, and each of them more.
  const way = link as unknown as BluetoothConnection<SceneLampApi>

  const plays = (mode?: SceneLampMode) => mode?.musicStatus === 1 && mode.musicId < FIRST_SOUND

  function show(mode?: SceneLampMode): Shown {
    const on = mode?.sleepAssistStatus === 1
    const evening = eveningFrom(last.now, plays(mode) ? mode : undefined)
    return {
      light: { lit: mode?.lightStatus === LAMP_LIGHT.light && !on, ...choice.now(), brightness: last.now.BRI },
      sleepAid: {
        ...evening,
        minutes: evening.minutes || USUAL_MINUTES,
        light: Boolean(mode?.lightStatus) && on,
        music: plays(mode),
        repeatsOne: last.now.playMode === REPEATS.one,
      },
      aid: { on },
      scent: { status: mode?.aromaStatus },
      sound: { track: mode?.musicId },
    }
  }

  /** What shines or plays to wake its user is no choice. */
  function remember(mode: SceneLampMode) {
    if (mode.alarmStatus === PREVIEWS || (mode.musicStatus === 1 && mode.musicId >= FIRST_SOUND)) return
    if (mode.sleepAssistStatus === 1) last.note(settingsOfAid(mode, last.now))
    else if (mode.lightStatus === LAMP_LIGHT.light) choice.hear(mode)
  }

  const state = deviceState<SceneLampMode, Shown>(link, { ask: () => way.askNow('queryWorkMode', {}), show, remember })

  way.whileConnected((lamp) => {
    lamp.registerPostMsgHanlder((message) => {
      if (isMessage(message, device.deviceType, NEW_WORK_MODE)) state.hear()
    })
    state.greet().then(() => endLeftPreview(lamp))
    return () => lamp.registerPostMsgHanlder(() => {})
  })

  /** The app was closed while its user tried an alarm, or the link was lost: it would go on. */
  async function endLeftPreview(lamp: SceneLampApi) {
    if (state.told?.alarmStatus !== PREVIEWS) return
    const { musicId, volume, lightBrightness: brightness, aromaStatus: aromaRate = 0 } = state.told
    const sound = { musicType: 0, musicId, musicSeqid: musicId, volume, cycle: 0 } as const
    const operation = ALARM_OPERATION.endPreview
    const endData = lamp.alarmData(operation, { alarmId: 0, ...sound, brightness, aromaRate })
    await way.askNow('clockOperation', { operation, alarmSeqid: 0, endData })
    await state.look()
  }

  /** A lamp that has gone meanwhile isn't looked for: by then its user may want something else. */
  const answer = async <Name extends keyof Api>(name: Name, record: Sent<Api, Name>) =>
    link.state === 'connected'
      ? link.askNow(name, record)
      : ({ ok: false, code: kit().BLE_RET.status.timeout } as const)

  /** At once, as a step of a command whose turn has come. */
  const say = async <Name extends keyof Api>(name: Name, record: Sent<Api, Name>): Promise<Outcome> =>
    outcomeOf(await answer(name, record))

  /** For what the lamp keeps. `alsoDone`: a refusal that says that nothing was left to do. */
  const write = <Name extends keyof Api>(name: Name, record: Sent<Api, Name>, alsoDone?: number): Promise<Heard> =>
    link.queue.ask(async () => {
      const told = await answer(name, record)
      if (told.ok || told.code === alsoDone) return 'done'
      return told.code === kit().BLE_RET.status.timeout || link.state !== 'connected' ? 'silent' : 'refused'
    })

  /** After all that it was told before. */
  const tell: typeof say = (...command) => link.queue.ask(() => say(...command))

  return { device, manner, api, link, last, state, ready: state.ready, say, tell, write }
}
