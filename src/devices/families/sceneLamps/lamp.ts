import { kit } from '../../../platform/kit/kit'
import type { LampColour } from '../../../platform/kit/lampColour'
import { isMessage } from '../../../platform/kit/lampsNearby'
import type { Readers, Sent } from '../../../platform/kit/operation'
import {
  ALARM_OPERATION,
  LAMP_LIGHT,
  NEW_WORK_MODE,
  readWorkMode,
  type SceneLampApi,
  type SceneLampMode,
} from '../../../platform/kit/sceneLampApi'
import { done } from '../../../platform/result'
import type { BoundDevice } from '../../kinds/boundDevice'
import { BluetoothLink, type BluetoothWay } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import type { Shine } from '../light'
import type { Outcome } from '../outcome'
import { tellUserAndTime } from '../shared/lampNearby'
import type { LastSettings } from '../shared/lastSettings'
import { followWorkMode } from '../shared/workMode'
import { type SceneLampSettings, settingsOfAid } from './settings'

/** How its user chooses a light, and what outlasts the day of that. */
export interface LightChoice {
  palettes: Shine['palette'][]
  /** What shines, or shone last. */
  now(): Pick<Shine, 'palette' | 'preset' | 'colour'>
  /** As the lamp is told. `shown`: the colour that it reports then. */
  tell(shine: Shine): {
    lightMode: number
    light: (LampColour & { brightness?: number }) | { fluxaySeqid: 2 }
    brightness: number
    shown: LampColour
  }
  note(shine: Shine): void
  /** The lamp has told what shines. */
  hear(mode: SceneLampMode): void
}

/** The lamps' own numbers for what all of them do. */
export interface Codes {
  /**
   * How what helps somebody to fall asleep begins, and whether its light may outlast it. `lapse` tells a lamp of its own that
   * nothing is left of it.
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

/** What it says of its alarms while somebody only tries one. */
export const PREVIEWS = 3

/** As its user wants it to shine: not for a sleeper, nor to wake one. */
const isChosen = ({ lightStatus, musicStatus, musicId }: SceneLampMode) =>
  lightStatus === LAMP_LIGHT.light && !(musicStatus && musicId >= FIRST_SOUND)

/** One lamp nearby that keeps a scene for the evening, and what is known of it. */
export function sceneLamp<Api extends SceneLampApi>(device: BoundDevice, manner: Manner<Api>) {
  const { api, readers, last, choice } = manner
  const link: BluetoothWay<Api> = new BluetoothLink<Api>(device, {
    api,
    readers,
    asksWho: 'getSystemInfo',
    isIt: hasSerialNumber(device),
    logIn: tellUserAndTime,
  })
  // Whatever else one of them understands, it understands this.
  const way = link as unknown as BluetoothWay<SceneLampApi>
  const { mode, look, hear, obey } = followWorkMode<SceneLampMode>(
    link,
    () => way.ask('queryWorkMode', {}),
    (news) => {
      if (news.sleepAssistStatus === 1) last.note(settingsOfAid(news, last.now))
      else if (isChosen(news)) choice.hear(news)
    },
  )
  let told: Promise<void> | undefined

  way.whileConnected((lamp) => {
    lamp.registerPostMsgHanlder((message) => {
      if (!isMessage(message, device.deviceType, NEW_WORK_MODE)) return
      const news = readWorkMode(lamp.fillWithResponseAndPostData(message))
      if (news) hear(news)
    })
    told = look().then(() => endLeftPreview(lamp))
    return () => lamp.registerPostMsgHanlder(() => {})
  })

  /** The app was closed while somebody tried an alarm, or the link was lost: it would go on. */
  async function endLeftPreview(lamp: SceneLampApi) {
    if (mode.value?.alarmStatus !== PREVIEWS) return
    const { musicId, volume, lightBrightness: brightness, aromaStatus: aromaRate = 0 } = mode.value
    const sample = {
      alarmId: 0,
      musicType: 0,
      musicId,
      musicSeqid: musicId,
      volume,
      brightness,
      aromaRate,
      cycle: 0,
    } as const
    const operation = ALARM_OPERATION.endPreview
    await way.askNow('clockOperation', { operation, alarmSeqid: 0, endData: lamp.alarmData(operation, sample) })
    await look()
  }

  /** Tells whether it can be reached. What it does is known then: a hand may have changed it meanwhile. */
  async function ready(): Promise<boolean> {
    const isThere = await link.connect()
    if (isThere) await told
    return isThere
  }

  /**
   * `then`: how it is when it has obeyed. A lamp that has gone meanwhile isn't looked for: by then nobody may want this any
   * more. `alsoDone`: a refusal that says that nothing was left to do.
   */
  const teller =
    (way: 'ask' | 'askNow') =>
    <Name extends keyof Api>(
      name: Name,
      record: Sent<Api, Name>,
      then?: Partial<SceneLampMode>,
      alsoDone?: number,
    ): Promise<Outcome> =>
      obey(async () => {
        if (link.state !== 'connected') return { ok: false, code: kit().BLE_RET.status.fail }
        const answer = await link[way](name, record)
        return !answer.ok && answer.code === alsoDone ? done(undefined) : answer
      }, then)

  let wanted = ''
  let before: Promise<unknown> = Promise.resolve()
  /** Wishes are carried out one after the other. One that takes several steps can ask whether its user wants something else by now. */
  function wish<T>(what: 'light' | 'sleep', carryOut: (isWanted: () => boolean) => Promise<T>): Promise<T> {
    wanted = what
    const outcome = before.then(() => carryOut(() => wanted === what))
    before = outcome
    return outcome
  }

  return { device, manner, api, link, last, mode, look, ready, wish, tell: teller('ask'), stop: teller('askNow') }
}
