import { shallowRef } from 'vue'
import { locale } from '../../../i18n'
import { type LampTcpApi, type LampWorkMode, lampTcp } from '../../../platform/kit/lampTcpApi'
import type { Sent } from '../../../platform/kit/operation'
import { heard } from '../../../platform/kit/tcpApi'
import type { BoundDevice } from '../../kinds/boundDevice'
import { overDeviceServer } from '../../links/overDeviceServer'
import { type Outcome, outcomeOf } from '../outcome'
import { lampSettings, settingsFrom } from './settings'

/** Milliseconds after the last command from which on the lamp tells nothing that is older. */
const REST = 1000

export type WifiLamp = ReturnType<typeof wifiLamp>

/** One lamp on the device server, and what is known of it. */
export function wifiLamp(device: BoundDevice) {
  const link = overDeviceServer<LampTcpApi>(device, lampTcp)
  const last = lampSettings(device)
  /** Nothing until it has told. */
  const mode = shallowRef<LampWorkMode>()
  let told: Promise<void> | undefined
  let commands = 0
  let running = 0
  let rest: ReturnType<typeof setTimeout> | undefined

  function take(news: LampWorkMode) {
    clearTimeout(rest)
    mode.value = news
    last.note(settingsFrom(news, last.now))
  }

  async function look() {
    const before = commands
    const answer = await link.ask('getWorkMode', {})
    if (answer.ok && commands === before) take(answer.data)
  }

  /** The lamp also reports what this phone has made it do, with the values of then: the finger may be further by now. */
  function hear(news: LampWorkMode, isEcho: boolean) {
    if (!isEcho) return take(news)
    clearTimeout(rest)
    rest = setTimeout(() => running || take(news), REST)
  }

  link.whileConnected((client) => {
    const note = (news: LampWorkMode) => hear(news, news.channelCode === client.socketClient.channelCode)
    const { deviceId, deviceType } = device
    const listener = heard(lampTcp.registerWorkModeCallback, device, note)
    const id = client.registerWorkModeCallback(listener, deviceType, deviceId)
    told = look()
    link.ask('syncLang', { lang: locale() })
    return () => client.unregisterWorkModeCallback(id)
  })

  /** What it does is known, if it can be reached: somebody else may have used it meanwhile. */
  async function ready() {
    if (await link.connect()) await told
  }

  /** `then`: how it is when it has obeyed. Whatever else happened, it is asked. */
  async function tell<Name extends keyof LampTcpApi>(
    name: Name,
    record: Sent<LampTcpApi, Name>,
    then: Partial<LampWorkMode> = {},
  ): Promise<Outcome> {
    commands++
    running++
    clearTimeout(rest)
    const outcome = outcomeOf(await link.ask(name, record))
    running--
    if (outcome !== 'done') look()
    else if (mode.value) take({ ...mode.value, ...then })
    return outcome
  }

  return { device, link, last, mode, look, ready, tell }
}
