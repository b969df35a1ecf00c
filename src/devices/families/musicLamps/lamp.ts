import { kit } from '../../../platform/kit/kit'
import {
  lampMessage,
  type MusicLampApi,
  type MusicLampMode,
  musicLamp as musicLampReaders,
  NEW_WORK_MODE,
  readWorkMode,
} from '../../../platform/kit/musicLampApi'
import type { Sent } from '../../../platform/kit/operation'
import { done } from '../../../platform/result'
import type { BoundDevice } from '../../kinds/boundDevice'
import { BluetoothLink } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import { tellUserAndTime } from '../lampNearby'
import type { Outcome } from '../outcome'
import { followWorkMode } from '../workMode'
import { musicLampSettings, settingsFrom } from './settings'

export type MusicLamp = ReturnType<typeof musicLamp>

/** One lamp nearby, and what is known of it. */
export function musicLamp(device: BoundDevice) {
  const api = () => kit().ql438bBleApi
  const link = new BluetoothLink<MusicLampApi>(device, {
    api,
    readers: musicLampReaders,
    isIt: hasSerialNumber(device),
    logIn: tellUserAndTime,
  })
  const last = musicLampSettings(device)
  const { mode, look, hear, obey } = followWorkMode<MusicLampMode>(
    link,
    () => link.ask('queryWorkMode', {}),
    (news) => last.note(settingsFrom(news, last.now)),
  )
  let told: Promise<void> | undefined

  link.whileConnected((lamp) => {
    lamp.registerPostMsgHanlder((message) => {
      if (lampMessage(message)?.msgType !== NEW_WORK_MODE) return
      const news = readWorkMode(lamp.fillWithResponseAndPostData(message))
      if (news) hear(news)
    })
    told = look()
    return () => lamp.registerPostMsgHanlder(() => {})
  })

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
    <Name extends keyof MusicLampApi>(
      name: Name,
      record: Sent<MusicLampApi, Name>,
      then?: Partial<MusicLampMode>,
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

  return { device, api, link, last, mode, look, ready, wish, tell: teller('ask'), stop: teller('askNow') }
}
