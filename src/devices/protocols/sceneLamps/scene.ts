import type { SceneLampApi } from '../../../platform/kit/sceneLampApi'
import type { SleepAidSettings } from '../../capabilities/sleepAid'
import { warmColour } from '../warmth'

const DEFAULT_RATE = 2

/**
 * The settings of the sleep aid as the lamp stores them, also for its own key. `aromaRate`: 0 is off, and a lamp
 * without scent has none.
 */
export function sceneOf(api: SceneLampApi, settings: SleepAidSettings, aromaRate?: number) {
  const { light, music, volume, brightness, warmth, minutes } = settings
  const sleepAssistModel = api.sleepAssistModel({
    sleepSwitch: 1,
    lightSwitch: Number(light),
    musicSwitch: Number(music),
    volume,
    brightness,
    ...warmColour(warmth),
    smartStop: 0,
    aidingTime: minutes,
    ...(aromaRate !== undefined && { aromaSwitch: Number(aromaRate > 0), rate: aromaRate || DEFAULT_RATE }),
  })
  const sceneData = api.sleepSceneContentData({
    sceneId: 100,
    enable: 1,
    sceneType: 0,
    monitorSwitch: 0,
    monitorType: 0,
    monitorDeviceId: '',
    assistSwitch: 1,
    sleepAssistModel,
    alarmSwitch: 1,
  })
  return { number: 1, sceneData } as const
}
