import type { ClockWorkMode, SleepAidCommand } from '../../../platform/kit/clockApi'
import { firstEvening } from '../lastEvening'
import { colourText } from '../lastSettings'

/** What all of them were told last. Each family has a few more. */
export const first = {
  ...firstEvening,
  sleepAidMusicID: 31081,
  sleepAidVolume: 10,
  lightColorId: 0,
  lastColorId: 0,
  BRI: 100,
  /** 1: one track again and again. */
  sleepAidCircle: 1,
  smartFlag: 0,
  /** Where its user left it; nothing before the first visit. */
  currentTap: '',
}
export type ClockSettings = typeof first

/**
 * A report leaves out what doesn't count now, or says 0. What shines to help its user to fall asleep, or to wake them, isn't
 * how they like their light.
 */
export function settingsFrom(mode: ClockWorkMode): Partial<ClockSettings> {
  const { lightStatus, sleepAidStatus, alarmStatus, lightBrightness, colorId, sleepAidMusicID } = mode
  const isChosen = lightStatus === 1 && !sleepAidStatus && !alarmStatus
  return {
    ...(isChosen && lightBrightness && { BRI: lightBrightness }),
    ...(isChosen && colorId !== undefined && { lightColorId: colorId, lastColorId: colorId }),
    ...(sleepAidMusicID && { sleepAidMusicID }),
  }
}

export const settingsOfAid = (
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
