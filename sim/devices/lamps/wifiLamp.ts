import {
  CUSTOM_COLOUR,
  type LampTcpApi,
  type LampWorkMode,
  LIGHT_STATUS,
  PREVIEWS_ALARM,
} from '../../../src/platform/kit/lampTcpApi'
import type { Identity, Model } from '../../models'
import { Lamp, type LampState, newLamp } from './lamp'

/** The number of a preset colour. */
const RED = 2
const ANOTHER_LOGIN = 9999

interface WifiLampState extends LampState {
  /** The number of a preset colour, or 255 for a custom colour. */
  preset: number
  /** The mode of the relax light, which guides the user's breath. */
  breath: number
  /** What the key on top switches: 0 sleep aid, 1 relax light, 2 one after the other. */
  key: number
  timeMode: number
  timeSync: number
  /** The error of its clock, in milliseconds. */
  clockIsOff: number
  language: string
}

export const newWifiLamp = (identity: Identity, model: Model): WifiLampState => ({
  ...newLamp(identity, model),
  preset: 0,
  breath: 0,
  key: 0,
  timeMode: 1,
  timeSync: 1,
  clockIsOff: 0,
  language: '',
})

/** A lamp on Wi-Fi. It gets its alarms and its night light from the maker's server. */
export class WifiLamp extends Lamp<WifiLampState, LampTcpApi> {
  get mode(): LampWorkMode {
    const { shines, preset, brightness, breath, colour, plays, track, volume, timeMode, timeSync, previews } =
      this.state
    const { normal, custom } = LIGHT_STATUS
    const light = { colorId: preset, BRI: brightness, blinkMode: breath, ...colour }
    const mode = {
      deviceType: this.deviceType,
      lightStatus: shines === 'light' ? (preset === CUSTOM_COLOUR ? custom : normal) : LIGHT_STATUS[shines],
      light: this.withDetails(light, shines !== 'off', 'BRI', 'r', 'g', 'b', 'w'),
      musicStatus: Number(plays),
      musicId: track,
      volume,
      timeMode,
      timeSync,
      alarmStatus: previews ? PREVIEWS_ALARM : 0,
    }
    return this.withDetails(mode, plays, 'musicId', 'volume')
  }

  /** Reports the state at the moment of the change. */
  protected override snapshot(by = 0) {
    const mode = { ...this.mode, channelCode: by }
    return () => this.tell('registerWorkModeCallback', mode)
  }

  /** Another user's phone switches it to red light. */
  turnRed() {
    this.state.preset = RED
    this.shine('light', { brightness: 40 })
    this.changed(ANOTHER_LOGIN)
  }

  protected override switchOn() {
    if (this.state.key === 1) return this.shine('relax')
    this.shine('sleepAid')
    this.restartAidTimer()
  }

  override fetchSettings() {
    const { alarms, nightLight } = this.home.server.settingsOf(this)
    this.setAlarms(
      alarms.map(({ updated, record }) => ({
        id: record.seqid,
        on: record.isOpen === 1,
        hour: record.hour,
        minute: record.minute,
        days: record.weekday,
        brightness: record.isNeedLightAwake ? record.lightIntensity : 0,
        volume: this.model.speaker ? Math.max(0, record.volum) : 0,
        sound: record.musicSeqid,
        since: updated,
        ...(this.model.speaker
          ? { snooze: { times: record.cycle, minutes: record.lazy } }
          : { lasts: record.duration }),
      })),
    )
    if (!nightLight) return
    const { startHour, startMinute, endHour, endMinute, lightIntensity, lightRGB, lightW, nightLightFlag } = nightLight
    const [r, g, b] = lightRGB.split(',').map(Number)
    this.state.nightLight = {
      on: nightLightFlag === 1,
      hour: startHour,
      minute: startMinute,
      lasts: (60 * (endHour - startHour) + endMinute - startMinute + 1440) % 1440,
      brightness: lightIntensity,
      colour: { r, g, b, w: lightW },
    }
  }
}
