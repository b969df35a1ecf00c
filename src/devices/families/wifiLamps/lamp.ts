import { locale } from '../../../i18n'
import { type LampTcpApi, type LampWorkMode, lampTcp } from '../../../platform/kit/lampTcpApi'
import type { Sent } from '../../../platform/kit/operation'
import { heard } from '../../../platform/kit/tcpApi'
import type { BoundDevice } from '../../kinds/boundDevice'
import { overDeviceServer } from '../../links/overDeviceServer'
import { followWorkMode } from '../shared/workMode'
import { lampSettings, settingsFrom } from './settings'

export type WifiLamp = ReturnType<typeof wifiLamp>

/** One lamp on the device server, and what is known of it. */
export function wifiLamp(device: BoundDevice) {
  const link = overDeviceServer<LampTcpApi>(device, lampTcp)
  const last = lampSettings(device)
  const { mode, look, hear, obey, settled } = followWorkMode<LampWorkMode>(
    link,
    () => link.ask('getWorkMode', {}),
    (news) => last.note(settingsFrom(news, last.now)),
  )
  let told: Promise<void> | undefined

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
    const isHere = await link.connect()
    if (isHere) await told
    return isHere
  }

  /** `then`: how it is when it has obeyed. */
  const tell = <Name extends keyof LampTcpApi>(
    name: Name,
    record: Sent<LampTcpApi, Name>,
    then?: Partial<LampWorkMode>,
  ) => obey(() => link.ask(name, record), then)

  return { device, link, last, mode, look, ready, tell, settled }
}
