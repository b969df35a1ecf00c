import type { ClockApi, ClockWorkMode } from '../../../platform/kit/clockApi'
import type { AnswerOf, KitFailure, Sent } from '../../../platform/kit/operation'
import type { Result } from '../../../platform/result'
import type { Shine } from '../../capabilities/light'
import { type Outcome, outcomeOf, SETTING_UP } from '../../capabilities/outcome'
import type { Evening } from '../../capabilities/sleepAid'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { CommandQueue } from '../../links/commandQueue'
import type { DeviceLink } from '../../links/deviceLink'
import { deviceState } from '../deviceState'
import { eveningFrom } from '../lastEvening'
import type { LastSettings } from '../lastSettings'
import type { Scent } from '../scent'
import { type ClockSettings, settingsFrom, settingsOfAid } from './settings'

/** Either road carries what all of them understand. */
interface ClockLink extends DeviceLink {
  readonly queue: CommandQueue
  whileConnected(visit: () => () => void): () => void
  /** As a step of a command whose turn has come. */
  askNow<Name extends keyof ClockApi>(
    name: Name,
    record: Sent<ClockApi, Name>,
  ): Promise<Result<AnswerOf<ClockApi, Name>, KitFailure>>
}

/** To some commands it answers nothing but that it has heard. */
export type ClockAnswer = Result<{ code: number } | undefined, KitFailure>

/** A clock that is being set up may say no within its answer. */
export const agreed = (answer: ClockAnswer): Outcome =>
  outcomeOf(answer.ok && answer.data?.code ? { ok: false, code: SETTING_UP } : answer)

/** What screens show of a clock. */
interface Shown {
  light: Shine
  sleepAid: Evening
  /** It helps its user to fall asleep. */
  aid: { on: boolean }
  scent: Scent
  system: { timeMode?: number; syncTimeFlag?: number }
  preview: { alarmStatus: number }
}

/** Once another light shines, or none. */
export const aidOver = { aid: { on: false }, sleepAid: { light: false, music: false } }

export type ClockLamp = ReturnType<typeof clockLamp>

/** A bedside clock that is a lamp, and what is known of it, whatever road leads there. */
export function clockLamp(
  device: BoundDevice,
  link: ClockLink,
  last: Omit<LastSettings<ClockSettings>, 'reset'>,
  /** Reads what else must be known of it. */
  know: () => unknown = () => {},
) {
  function show(mode?: ClockWorkMode): Shown {
    const { lightStatus, sleepAidStatus, sleepAidLightStatus, sleepAidMusicStatus } = mode ?? {}
    return {
      light: {
        lit: lightStatus === 1 && !sleepAidStatus,
        palette: 'presets',
        preset: last.now.lastColorId,
        colour: { r: 0, g: 0, b: 0, w: 0 },
        brightness: last.now.BRI,
      },
      sleepAid: {
        ...eveningFrom(last.now),
        light: sleepAidLightStatus === 1,
        music: sleepAidMusicStatus === 1,
        repeatsOne: last.now.sleepAidCircle === 1,
      },
      aid: { on: sleepAidStatus === 1 },
      scent: { status: mode?.aromaStatus },
      system: { timeMode: mode?.timeMode, syncTimeFlag: mode?.syncTimeFlag },
      preview: { alarmStatus: mode?.alarmStatus ?? 0 },
    }
  }

  const state = deviceState<ClockWorkMode, Shown>(link, {
    ask: () => link.askNow('queryWorkMode', {}),
    show,
    remember(news) {
      last.note(settingsFrom(news))
      // How loud it plays it doesn't tell by itself.
      if (news.sleepAidStatus) readSleepAid()
    },
    know: () => Promise.all([readSleepAid(), know()]),
  })

  /** Another phone may have chosen other music meanwhile. */
  async function readSleepAid() {
    const answer = await link.askNow('getAsistConfig', {})
    if (answer.ok) last.note(settingsOfAid(answer.data, last.now))
  }

  /** One that is about nothing else than itself. */
  const tell = (matter: string, say: () => Promise<ClockAnswer>) =>
    state.tell({ matter, change: {}, wish: {}, send: async () => agreed(await say()) })

  return {
    device,
    link,
    last,
    state,
    ready: state.ready,
    tell,
  }
}

/** It opens where it was left. */
export const lastTabOf = ({ last }: ClockLamp) => ({
  get now() {
    return last.now.currentTap
  },
  note: (currentTap: string) => last.note({ currentTap }),
})

/** On a phone that hasn't opened it yet: another user may be falling asleep with it. */
export const firstTabOf = ({ last, state }: ClockLamp) =>
  last.now.currentTap ? undefined : state.told?.sleepAidStatus ? 'sleepAid' : 'light'
