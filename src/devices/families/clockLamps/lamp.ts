import type { ClockApi, ClockWorkMode } from '../../../platform/kit/clockApi'
import type { AnswerOf, KitFailure, Sent } from '../../../platform/kit/operation'
import type { Result } from '../../../platform/result'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { DeviceLink } from '../../links/deviceLink'
import { SETTING_UP } from '../outcome'
import type { LastSettings } from '../shared/lastSettings'
import { followWorkMode } from '../shared/workMode'
import { type ClockSettings, settingsFrom, settingsOfAid } from './settings'

/** Either road carries what all of them understand. */
export interface ClockLink extends DeviceLink {
  ask<Name extends keyof ClockApi>(name: Name, record: Sent<ClockApi, Name>): Told<Name>
  /** For what can't wait: to stop something. */
  askNow<Name extends keyof ClockApi>(name: Name, record: Sent<ClockApi, Name>): Told<Name>
}
type Told<Name extends keyof ClockApi> = Promise<Result<AnswerOf<ClockApi, Name>, KitFailure>>

/** To some commands it answers nothing but that it has heard. */
export type ClockAnswer = Result<{ code: number } | undefined, KitFailure>

/** A clock that is being set up may say no within its answer. */
const agreed = (answer: ClockAnswer): ClockAnswer =>
  answer.ok && answer.data?.code ? { ok: false, code: SETTING_UP } : answer

/** Milliseconds after a command in which no report moves what a finger has just set. */
const REST = 3000

export type ClockLamp = ReturnType<typeof clockLamp>

/** A bedside clock that is a lamp, and what is known of it, whatever road leads there. */
export function clockLamp(device: BoundDevice, link: ClockLink, last: Omit<LastSettings<ClockSettings>, 'reset'>) {
  const { mode, look, hear, obey, settled } = followWorkMode<ClockWorkMode>(
    link,
    () => link.ask('queryWorkMode', {}),
    (news) => last.note(settingsFrom(news)),
    REST,
  )
  let told: Promise<unknown> | undefined

  /** Somebody else may have chosen other music meanwhile. */
  async function readSleepAid() {
    const answer = await link.ask('getAsistConfig', {})
    if (answer.ok) last.note(settingsOfAid(answer.data, last.now))
  }

  return {
    device,
    link,
    last,
    mode,
    look,
    hear,
    settled,
    /** With each new link. `more`: what else must be known before it is told anything. */
    greet(...more: Promise<unknown>[]) {
      told = Promise.all([look(), readSleepAid(), ...more])
    },
    async ready() {
      const isHere = await link.connect()
      if (isHere) await told
      return isHere
    },
    /** `then`: how it is when it has obeyed. */
    tell: (command: () => Promise<ClockAnswer>, then?: Partial<ClockWorkMode>) =>
      obey(async () => agreed(await command()), then),
  }
}

/** It opens where it was left. */
export const lastTabOf = ({ last }: ClockLamp) => ({
  get now() {
    return last.now.currentTap
  },
  note: (currentTap: string) => last.note({ currentTap }),
})

/** For who hasn't been there yet: somebody else may be falling asleep with it. */
export const firstTabOf = ({ last, mode }: ClockLamp) =>
  last.now.currentTap ? undefined : mode.value?.sleepAidStatus ? 'sleepAid' : 'light'
