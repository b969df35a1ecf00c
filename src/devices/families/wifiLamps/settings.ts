import { CUSTOM_COLOUR, type LampWorkMode, LIGHT_STATUS } from '../../../platform/kit/lampTcpApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { Shine } from '../../capabilities/light'
import { familyConfig } from '../../kinds/registry'
import { colourFrom, colourText, lastSettings } from '../../protocols/lastSettings'
import { defaultSleepAid } from '../../protocols/lastSleepAid'

const defaultSettings = {
  ...defaultSleepAid,
  /** The preset. */
  lightColorId: 0,
  /** The same, or 255 while the own colour was the last one. */
  lastColorId: 0,
  BRI: 100,
  customLightColor: '0,125,255,0',
  customLightBRI: 100,
  relaxVolume: 5,
  blinkId: 0,
  /**
   * Empty until the lamp has told them. `timeMode` 1: shows 24-hour times. `timeSync` 1: takes the time from the
   * network.
   */
  clock: {} as { timeMode?: number; timeSync?: number },
}
export type LampSettings = typeof defaultSettings

export const lampSettings = (device: BoundDevice) =>
  lastSettings(device, familyConfig('wifiLamps', device.deviceType).storedAs, defaultSettings)

/** How it shone last for its user. */
export const lastShine = ({ lastColorId, lightColorId, customLightColor, BRI }: LampSettings) => ({
  palette: lastColorId === CUSTOM_COLOUR ? ('colour' as const) : ('presets' as const),
  preset: lightColorId,
  colour: colourFrom(customLightColor),
  brightness: BRI,
})

export const asLastShine = ({ palette, preset, colour, brightness: BRI }: Shine): Partial<LampSettings> =>
  palette === 'colour'
    ? { BRI, lastColorId: CUSTOM_COLOUR, customLightBRI: BRI, customLightColor: colourText(colour) }
    : { BRI, lastColorId: preset, lightColorId: preset }

export const clockFrom = ({ timeMode, timeSync }: LampWorkMode) => ({ timeMode, timeSync })

/** What the lamp's report says of its settings. */
export const settingsFrom = (mode: LampWorkMode, last: LampSettings): Partial<LampSettings> => ({
  ...whatRunsIn(mode, last),
  clock: clockFrom(mode),
})

/** The settings of what the lamp does now. It doesn't report the others. */
function whatRunsIn(mode: LampWorkMode, last: LampSettings): Partial<LampSettings> {
  const { lightStatus, light, musicStatus, musicId, volume } = mode
  const { BRI, colorId, blinkMode } = light
  switch (lightStatus) {
    case LIGHT_STATUS.normal:
      return { lightColorId: colorId, lastColorId: colorId, BRI: BRI || last.BRI }
    case LIGHT_STATUS.custom: {
      // Some lamps only say that the user has chosen the colour.
      const hasColour = light.r || light.g || light.b || light.w
      return {
        lastColorId: CUSTOM_COLOUR,
        BRI: BRI || last.BRI,
        customLightBRI: BRI || last.customLightBRI,
        customLightColor: hasColour ? colourText(light) : last.customLightColor,
      }
    }
    case LIGHT_STATUS.sleepAid:
      return {
        sleepAidLightBRI: BRI || last.sleepAidLightBRI,
        sleepAidMusicID: (musicStatus && musicId) || last.sleepAidMusicID,
        sleepAidVolume: (musicStatus && volume) || last.sleepAidVolume,
      }
    case LIGHT_STATUS.relax:
      return { blinkId: blinkMode, relaxVolume: volume || last.relaxVolume }
    default:
      return {}
  }
}
