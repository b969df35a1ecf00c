/*
 * Reads and saves a lamp's night light on the server, and shows it on the lamp itself while the
 * user tries settings. Saved values go through `setting`, while previews go through the lamp's
 * state and leave the saved ones alone.
 */
import { api } from '../../../platform/server/client'
import type { NightLight, NightLightSetting } from '../../capabilities/lampSettings'
import { passedOnOutcome } from '../../capabilities/outcome'
import { setting } from '../../capabilities/setting'
import { colourFrom } from '../../protocols/lastSettings'
import { readNightLight, writeNightLight } from '../../protocols/nightLightRecord'
import type { WifiLamp } from './lamp'

const defaultLight: NightLight = {
  on: false,
  start: { hour: 23, minute: 0 },
  end: { hour: 6, minute: 0 },
  brightness: 50,
  colour: colourFrom('255,104,11,30'),
}

export function nightLightOf({ device, state, tellNow }: WifiLamp): NightLightSetting {
  const { deviceId, deviceType } = device
  const kept = setting<NightLight>(
    async () => {
      // A failed request answers undefined, so it can't be mistaken for a lamp without a saved
      // night light, which gets the default.
      const answer = await api.nightLight({ deviceId })
      if (!answer.ok) return undefined
      return answer.data.nightLight ? readNightLight(answer.data.nightLight) : defaultLight
    },
    async (light) => passedOnOutcome(await api.saveWifiNightLight({ ...writeNightLight(light, deviceId), deviceType })),
  )
  let shown = defaultLight

  return Object.assign(kept, {
    coloured: false,
    preview(light?: NightLight) {
      // Without a light the preview ends: the command has operation 0 and repeats the values shown
      // last, brightness 50 if there were none.
      shown = light ?? shown
      const command = { operationCode: Number(Boolean(light)), BRI: shown.brightness, ...shown.colour }
      const send = () => tellNow('smallNightPreview', { light: command })
      return state.tellPreview({ subject: 'preview', change: {}, wish: {}, isSilent: true, isUrgent: !light, send })
    },
  })
}
