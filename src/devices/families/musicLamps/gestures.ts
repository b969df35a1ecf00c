import type { TextKey } from '../../../i18n'
import type { MusicLampApi } from '../../../platform/kit/musicLampApi'
import { api as server } from '../../../platform/server/client'
import type { KeySetting } from '../../capabilities/lampSettings'
import { serverOnlyOutcome } from '../../capabilities/outcome'
import { setting } from '../../capabilities/setting'
import type { SceneLamp } from '../../protocols/sceneLamps/lamp'

interface Choice {
  text: TextKey
  /** The choice for the server, and as a number for the lamp. */
  value: string
  number: number
}

type Gesture = 'wave' | 'hover'

const nothing: Choice = { text: 'disable', value: 'invalid', number: 255 }

const gestures: Record<Gesture, { gestureOperation: number; choices: Choice[] }> = {
  wave: {
    gestureOperation: 0,
    choices: [
      { text: 'change_color', value: 'scene', number: 0 },
      { text: 'change_music', value: 'music', number: 2 },
      nothing,
    ],
  },
  hover: { gestureOperation: 1, choices: [{ text: 'Play_Pause_Music', value: 'music', number: 1 }, nothing] },
}

/** The index of a choice that the server has stored. One that the app doesn't know counts as the first. */
const placeOf = (choices: Choice[], stored: string) =>
  Math.max(
    0,
    choices.findIndex(({ value }) => value === stored),
  )

/** A change is first sent to the lamp, then saved on the server, from which the app reads it. */
export function gestureOf({ device, api, state, tell }: SceneLamp<MusicLampApi>, settingItem: Gesture): KeySetting {
  const { deviceId, deviceType } = device
  const { gestureOperation, choices } = gestures[settingItem]
  /** The server's number of the setting. */
  let seqid = 0
  return Object.assign(
    setting<number[]>(
      async () => {
        const answer = await server.deviceSettings({ deviceId, deviceType })
        if (!answer.ok) return undefined
        const item = answer.data[settingItem]
        seqid = item?.seqid ?? 0
        return item ? [placeOf(choices, item.settingValue)] : []
      },
      async ([choice]) => {
        if (!(await state.ready())) return 'failed'
        const { value: settingValue, number } = choices[choice]
        const endData = api().gestureContentData({ gestureOperation, number, value: 0 })
        const reported = await tell('setGestureConfig', { operation: 3, size: 1, endData })
        if (reported !== 'done') return reported
        return serverOnlyOutcome(
          await server.saveDeviceSetting({ seqid, deviceId, deviceType, settingItem, settingValue }),
        )
      },
    ),
    { choices: choices.map(({ text }) => text) },
  )
}
