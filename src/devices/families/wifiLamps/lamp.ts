import { locale } from '../../../i18n'
import {
  type LampTcpApi,
  type LampWorkMode,
  LIGHT_STATUS,
  lampTcp,
  PREVIEWS_ALARM,
} from '../../../platform/kit/lampTcpApi'
import type { Sent } from '../../../platform/kit/operation'
import { pushListener } from '../../../platform/kit/tcpApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { Shine } from '../../capabilities/light'
import { type Outcome, outcomeOf } from '../../capabilities/outcome'
import type { Breath } from '../../capabilities/relax'
import type { SleepAidSettings } from '../../capabilities/sleepAid'
import { overDeviceServer } from '../../links/overDeviceServer'
import { defaultSleepAid, sleepAidFrom } from '../../protocols/lastSleepAid'
import { deviceState } from '../../state/deviceState'
import { clockFrom, type LampSettings, lampSettings, lastShine, settingsFrom } from './settings'

export type WifiLamp = ReturnType<typeof wifiLamp>

/** What screens show of a lamp. */
interface Shown {
  light: Shine
  sleepAid: SleepAidSettings
  relax: Breath
  clock: LampSettings['clock']
  preview: { alarmStatus: number }
  /** An alarm rings, not just its preview. */
  wakes: { on: boolean }
}

/** The lamp does only one of these at a time. */
const off = {
  light: { light: { lit: false } },
  sleepAid: { sleepAid: { light: false, music: false } },
  relax: { relax: { on: false } },
}

/** A lamp on Wi-Fi, with its state. */
export function wifiLamp(device: BoundDevice) {
  const link = overDeviceServer<LampTcpApi>(device, lampTcp)
  const last = lampSettings(device)

  function show(mode?: LampWorkMode): Shown {
    const { normal, custom, sleepAid, relax, alarm } = LIGHT_STATUS
    const status = mode?.lightStatus
    const music = mode?.musicStatus === 1 && status !== alarm
    const settings = sleepAidFrom(last.settings, music ? mode : undefined)
    return {
      light: { lit: status === normal || status === custom, ...lastShine(last.settings) },
      sleepAid: {
        ...settings,
        minutes: settings.minutes || defaultSleepAid.sleepAidDuration,
        light: status === sleepAid,
        music,
      },
      relax: { on: status === relax, exercise: last.settings.blinkId, volume: last.settings.relaxVolume },
      clock: mode ? clockFrom(mode) : last.settings.clock,
      preview: { alarmStatus: mode?.alarmStatus ?? 0 },
      wakes: { on: status === alarm && mode?.alarmStatus !== PREVIEWS_ALARM },
    }
  }

  /** The sound that the lamp played before its light became that of a sleep aid; 0: none. */
  let soundBefore = 0

  /**
   * If the user dims the light during an alarm, the lamp reports a sleep aid with the alarm's sound. So a sound that
   * was there before isn't the user's music for the evening.
   */
  function remember(mode: LampWorkMode) {
    const { lightStatus, musicStatus, musicId } = mode
    if (lightStatus !== LIGHT_STATUS.sleepAid) soundBefore = musicStatus && musicId
    const isChosen = musicId !== soundBefore
    last.remember(settingsFrom(isChosen ? mode : { ...mode, musicStatus: 0 }, last.settings))
  }

  const state = deviceState<LampWorkMode, Shown>(link, {
    ask: () => link.ask('getWorkMode', {}),
    show,
    off,
    doing: ({ lightStatus, musicStatus, musicId, alarmStatus }) => ({
      light: lightStatus,
      sound: musicStatus && musicId,
      aid: Number(lightStatus === LIGHT_STATUS.sleepAid),
      alarm: alarmStatus === PREVIEWS_ALARM ? 'tried' : undefined,
    }),
    remember,
  })

  link.whileConnected((client) => {
    const { deviceId, deviceType } = device
    const listener = pushListener(lampTcp.registerWorkModeCallback, device, state.onPush)
    const id = client.registerWorkModeCallback(listener, deviceType, deviceId)
    state.greet()
    link.ask('syncLang', { lang: locale() })
    return () => client.unregisterWorkModeCallback(id)
  })

  /** Sends a command past the queue, as a step of the one that is running. */
  const tellNow = async <Name extends keyof LampTcpApi>(name: Name, record: Sent<LampTcpApi, Name>): Promise<Outcome> =>
    outcomeOf(await link.ask(name, record))

  return { device, link, last, state, tellNow }
}
