import type { ClockWorkMode, SleepAidCommand } from '../../../platform/kit/clockApi'
import { colourText } from '../lastSettings'
import { defaultSleepAid } from '../lastSleepAid'

/** The last settings of a clock, with their defaults. Each family adds a few. */
export const defaultSettings = {
  ...defaultSleepAid,
  sleepAidMusicID: 31081,
  sleepAidVolume: 10,
  /** The chosen colour. Both are the same here. */
  lightColorId: 0,
  lastColorId: 0,
  BRI: 100,
  /** 1: repeats one track. */
  sleepAidCircle: 1,
  smartFlag: 0,
  /** The last open tab; empty before the first visit. */
  currentTap: '',
}
export type ClockSettings = typeof defaultSettings

/**
 * The settings in a report. It leaves out unknown values, or sets them to 0. The light of a sleep aid doesn't count as
 * the user's choice, and the sound of an alarm isn't the track of the sleep aid.
 */
export function settingsFrom(mode: ClockWorkMode): Partial<ClockSettings> {
  const { lightStatus, sleepAidStatus, lightBrightness, colorId, sleepAidMusicID } = mode
  const isLight = lightStatus && !sleepAidStatus
  return {
    ...(isLight && lightBrightness && { BRI: lightBrightness }),
    ...(isLight && colorId !== undefined && { lightColorId: colorId, lastColorId: colorId }),
    ...(sleepAidStatus && sleepAidMusicID && { sleepAidMusicID }),
  }
}

export const sleepAidSettingsFrom = (
  aid: Omit<SleepAidCommand, 'lightSwitch' | 'musicSwitch'>,
  last: ClockSettings,
): Partial<ClockSettings> => ({
  sleepAidDuration: aid.aidingTime,
  sleepAidMusicID: aid.musicId || last.sleepAidMusicID,
  sleepAidVolume: aid.volume,
  sleepAidLightBRI: aid.brightness,
  sleepAidLightColor: colourText({ r: aid.colorR, g: aid.colorG, b: aid.colorB, w: aid.colorW }),
  sleepAidCircle: aid.circle,
})
