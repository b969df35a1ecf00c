import { locale } from '../../../i18n'
import { type LampTcpApi, type LampWorkMode, LIGHT_STATUS, lampTcp } from '../../../platform/kit/lampTcpApi'
import type { Sent } from '../../../platform/kit/operation'
import { pushListener } from '../../../platform/kit/tcpApi'
import type { Shine } from '../../capabilities/light'
import { type Outcome, outcomeOf } from '../../capabilities/outcome'
import type { Breath } from '../../capabilities/relax'
import type { Evening } from '../../capabilities/sleepAid'
import type { BoundDevice } from '../../kinds/boundDevice'
import { overDeviceServer } from '../../links/overDeviceServer'
import { deviceState } from '../../protocols/deviceState'
import { eveningFrom } from '../../protocols/lastEvening'
import { lampSettings, lastShine, settingsFrom } from './settings'

export type WifiLamp = ReturnType<typeof wifiLamp>

const USUAL_MINUTES = 45

/** What screens show of a lamp. */
interface Shown {
  light: Shine
  sleepAid: Evening
  relax: Breath
  /** By the lamp's own words: 1 shows 24 hours, and takes the time from the network. */
  clock: { timeMode?: number; timeSync?: number }
  preview: { alarmStatus: number }
}

const dark = { light: { lit: false }, sleepAid: { light: false, music: false }, relax: { on: false } }

/** It does one of these at a time. */
export const only = <Matter extends keyof typeof dark>(matter: Matter, part: Partial<Shown[Matter]>) => ({
  ...dark,
  [matter]: part,
})

/** One lamp on the device server, and what is known of it. */
export function wifiLamp(device: BoundDevice) {
  const link = overDeviceServer<LampTcpApi>(device, lampTcp)
  const last = lampSettings(device)

  function show(mode?: LampWorkMode): Shown {
    const { normal, custom, sleepAid, relax, alarm } = LIGHT_STATUS
    const status = mode?.lightStatus
    const music = mode?.musicStatus === 1 && status !== alarm
    const evening = eveningFrom(last.now, music ? mode : undefined)
    return {
      light: { lit: status === normal || status === custom, ...lastShine(last.now) },
      sleepAid: { ...evening, minutes: evening.minutes || USUAL_MINUTES, light: status === sleepAid, music },
      relax: { on: status === relax, way: last.now.blinkId, volume: last.now.relaxVolume },
      clock: { timeMode: mode?.timeMode, timeSync: mode?.timeSync },
      preview: { alarmStatus: mode?.alarmStatus ?? 0 },
    }
  }

  const state = deviceState<LampWorkMode, Shown>(link, {
    ask: () => link.ask('getWorkMode', {}),
    show,
    remember: (news) => last.note(settingsFrom(news, last.now)),
  })

  link.whileConnected((client) => {
    const { deviceId, deviceType } = device
    const listener = pushListener(lampTcp.registerWorkModeCallback, device, state.hear)
    const id = client.registerWorkModeCallback(listener, deviceType, deviceId)
    state.greet()
    link.ask('syncLang', { lang: locale() })
    return () => client.unregisterWorkModeCallback(id)
  })

  /** As a step of a command whose turn has come. */
  const say = async <Name extends keyof LampTcpApi>(name: Name, record: Sent<LampTcpApi, Name>): Promise<Outcome> =>
    outcomeOf(await link.ask(name, record))

  return { device, link, last, state, ready: state.ready, say }
}
