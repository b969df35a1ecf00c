import { shallowRef } from 'vue'
import type { ClockApi, ClockWorkMode } from '../../../platform/kit/clockApi'
import type { AnswerOf, KitFailure, Sent } from '../../../platform/kit/operation'
import type { Result } from '../../../platform/result'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { Shine } from '../../capabilities/light'
import { type Outcome, outcomeOf, SETTING_UP } from '../../capabilities/outcome'
import type { SleepAidSettings } from '../../capabilities/sleepAid'
import type { CommandQueue } from '../../links/commandQueue'
import type { DeviceLink } from '../../links/deviceLink'
import { deviceState } from '../../state/deviceState'
import type { AromaStatus } from '../aroma'
import type { LastSettings } from '../lastSettings'
import { sleepAidFrom } from '../lastSleepAid'
import { type ClockSettings, settingsFrom, sleepAidSettingsFrom } from './settings'

/** A connection over Bluetooth or over the device server, with the operations that all of these clocks have. */
interface ClockLink extends DeviceLink {
  readonly queue: CommandQueue
  whileConnected(start: () => () => void): () => void
  /** Sends a request past the queue, as a step of the command that is running. */
  askNow<Name extends keyof ClockApi>(
    name: Name,
    record: Sent<ClockApi, Name>,
  ): Promise<Result<AnswerOf<ClockApi, Name>, KitFailure>>
}

/** Some answers have no data. */
export type ClockAnswer = Result<{ code: number } | undefined, KitFailure>

/** A clock that is being set up may refuse with a code in a successful answer. */
export const clockOutcome = (answer: ClockAnswer): Outcome =>
  outcomeOf(answer.ok && answer.data?.code ? { ok: false, code: SETTING_UP } : answer)

/** What screens show of a clock. */
interface Shown {
  light: Shine
  sleepAid: SleepAidSettings
  /** The sleep aid is on. */
  aid: { on: boolean }
  aroma: AromaStatus
  system: { timeMode?: number; syncTimeFlag?: number }
  preview: { alarmStatus: number }
}

/** The numbers that differ between the clocks: for changing a sound's volume, and the `alarmStatus` of a preview. */
interface Codes {
  volume: number
  previews: number
}

/** For so many milliseconds after a change a clock may still report its old brightness. */
const TELLS_OLD = 3000

/** What changes when the sleep aid ends. */
export const sleepAidOff = { aid: { on: false }, sleepAid: { light: false, music: false } }

export type ClockLamp = ReturnType<typeof clockLamp>

/** A bedside clock with a lamp, with its state, over any kind of connection. */
export function clockLamp(
  device: BoundDevice,
  link: ClockLink,
  last: Omit<LastSettings<ClockSettings>, 'reset'>,
  codes: Codes,
  /** Reads further settings. */
  readMore: () => unknown = () => {},
) {
  /** Settings of the sleep aid that the clock couldn't get when they were chosen. It gets them with the next start. */
  const forNextStart = shallowRef<Partial<SleepAidSettings>>({})

  function show(mode?: ClockWorkMode): Shown {
    const { lightStatus, sleepAidStatus, sleepAidLightStatus, sleepAidMusicStatus } = mode ?? {}
    return {
      light: {
        // Any status but 0 shines, also that of a light that the clock's own key has switched on.
        lit: Boolean(lightStatus) && !sleepAidStatus,
        palette: 'presets',
        preset: last.settings.lastColorId,
        colour: { r: 0, g: 0, b: 0, w: 0 },
        brightness: last.settings.BRI,
      },
      sleepAid: {
        ...sleepAidFrom(last.settings),
        light: sleepAidLightStatus === 1,
        music: sleepAidMusicStatus === 1,
        repeatsOne: last.settings.sleepAidCircle === 1,
        ...forNextStart.value,
      },
      aid: { on: Boolean(sleepAidStatus) },
      aroma: { status: mode?.aromaStatus },
      system: { timeMode: mode?.timeMode, syncTimeFlag: mode?.syncTimeFlag },
      preview: { alarmStatus: mode?.alarmStatus ?? 0 },
    }
  }

  /** While it runs, the brightness on the screen stays. */
  let brightnessTimer: ReturnType<typeof setTimeout> | undefined

  const state = deviceState<ClockWorkMode, Shown>(link, {
    ask: () => link.askNow('queryWorkMode', {}),
    show,
    off: { light: { light: { lit: false } }, sleepAid: sleepAidOff },
    doing: ({ lightStatus, sleepAidMusicID, sleepAidStatus, alarmStatus }) => ({
      light: lightStatus,
      sound: sleepAidMusicID ?? 0,
      aid: sleepAidStatus,
      alarm: alarmStatus === codes.previews ? 'tried' : undefined,
    }),
    remember(answer) {
      if (answer.sleepAidStatus) forNextStart.value = {}
      const { BRI } = last.settings
      last.remember({ ...settingsFrom(answer), ...(brightnessTimer && { BRI }) })
      // The answer lacks the volume and the minutes, which another phone may change also while the sleep aid is off.
      const { sent } = state
      readSleepAid(() => sent === state.sent)
    },
    // The first command waits for this.
    readMore: () => Promise.all([readSleepAid(), readMore()]),
  })

  /** Call this at each change of the light: no report moves its slider for a while. */
  function keepBrightness() {
    clearTimeout(brightnessTimer)
    brightnessTimer = setTimeout(() => {
      brightnessTimer = undefined
      state.refresh()
    }, TELLS_OLD)
  }

  /**
   * Another phone may have changed these settings. `isCurrent`: a command since the request would make the answer out
   * of date.
   */
  async function readSleepAid(isCurrent = () => true) {
    const answer = await link.askNow('getAsistConfig', {})
    if (answer.ok && isCurrent()) last.remember(sleepAidSettingsFrom(answer.data, last.settings))
  }

  /** Stores a setting in the clock. It doesn't change the shown state. */
  const tell = (subject: string, tellNow: () => Promise<ClockAnswer>) =>
    state.tell({ subject, change: {}, wish: {}, isSetting: true, send: async () => clockOutcome(await tellNow()) })

  return {
    device,
    link,
    last,
    codes,
    state,
    keepBrightness,
    forNextStart,
    tell,
  }
}

/** The tab that was open last. */
export const lastTabOf = ({ last }: ClockLamp) => ({
  get name() {
    return last.settings.currentTap
  },
  remember: (currentTap: string) => last.remember({ currentTap }),
})

/** The tab of what the clock does now, if the last one would end that. */
export function tabInUse({ link, last, state }: ClockLamp) {
  // The alarms switch on nothing when they are opened.
  if (last.settings.currentTap === 'tab-alarm') return undefined
  if (state.confirmed.aid.on) return 'sleepAid'
  // Other music than that of the sleep aid, which a silent clock may also name, is the sound of an alarm.
  const { sleepAidMusicID } = (link.state === 'connected' && state.reported) || {}
  return sleepAidMusicID && sleepAidMusicID !== last.settings.sleepAidMusicID ? 'alarms' : undefined
}
