/*
 * Loads and saves what the centre key of the aroma light does. The server keeps the choice as a
 * list of words, and loading asks the server alone. The number that loading finds is kept in
 * `seqid` for the next save, so the two share state. A save has to get past the server before the
 * light is told.
 */
import type { AromaLightApi } from '../../../platform/kit/aromaLightApi'
import { api as server } from '../../../platform/server/client'
import type { KeySetting } from '../../capabilities/lampSettings'
import { serverOnlyOutcome } from '../../capabilities/outcome'
import { setting } from '../../capabilities/setting'
import { aromaKey, switchesFor } from '../../protocols/aromaKey'
import type { SceneLamp } from '../../protocols/sceneLamps/lamp'

/** The server's names for the choices. */
const functions = ['music', 'light', 'aroma']

/** A change is first saved on the server, then sent to the light. */
export function centreKeyOf({ device, state, tell }: SceneLamp<AromaLightApi>): KeySetting {
  const { deviceId, deviceType } = device
  /** The server's number of the setting. */
  let seqid = 0
  return Object.assign(
    setting<number[]>(
      async () => {
        const answer = await server.deviceSettings({ deviceId, deviceType })
        if (!answer.ok) return undefined
        const { centerButton } = answer.data
        // 0 stands for a setting that the server doesn't have yet. Saving without loading first
        // sends 0, too.
        seqid = centerButton?.seqid ?? 0
        const words = centerButton?.settingValue.split(',') ?? []
        // 'music,aroma' gives [0, 2]. Going through the places keeps them in order and ignores
        // words that aren't in `functions`.
        return [...functions.keys()].filter((place) => words.includes(functions[place]))
      },
      async (chosen) => {
        // Without this check the server could store a choice that can't reach the light.
        if (!(await state.ready())) return 'failed'
        const settingValue = chosen.map((place) => functions[place]).join()
        const change = { seqid, deviceId, deviceType, settingItem: 'centerButton', settingValue }
        const kept = serverOnlyOutcome(await server.saveDeviceSetting(change))
        // The light isn't told of a choice that the server hasn't kept.
        if (kept !== 'done') return kept
        return tell('centerFuntionSet', switchesFor(chosen))
      },
    ),
    aromaKey,
  )
}
