import type { MusicLampApi } from '../../../platform/kit/musicLampApi'
import { LIGHT_MODE } from '../../../platform/kit/sceneLampApi'
import { api as server } from '../../../platform/server/client'
import { getMonitorDuration } from '../../../platform/time/spans'
import type { NightLight, NightLightSetting } from '../../capabilities/lampSettings'
import { keptOutcome } from '../../capabilities/outcome'
import { setting } from '../../capabilities/setting'
import { readNightLight, writeNightLight } from '../../protocols/nightLightRecord'
import type { SceneLamp } from '../../protocols/sceneLamps/lamp'

const first: NightLight = {
  on: false,
  start: { hour: 23, minute: 0 },
  end: { hour: 6, minute: 0 },
  brightness: 10,
  colour: { r: 255, g: 0, b: 20, w: 20 },
}

/** A change is first saved on the server, then sent to the lamp. */
export function nightLightOf({
  device: { deviceId },
  api,
  state,
  ready,
  say,
  tell,
}: SceneLamp<MusicLampApi>): NightLightSetting {
  const kept = setting<NightLight>(
    async () => {
      const answer = await server.nightLight({ deviceId })
      if (!answer.ok) return undefined
      return answer.data.nightLight ? readNightLight(answer.data.nightLight) : first
    },
    async (light) => {
      if (!(await ready())) return 'failed'
      const saved = keptOutcome(await server.saveNearbyNightLight(writeNightLight(light, deviceId)))
      if (saved !== 'done') return saved
      return tell('lightConfig', {
        nightLightFlag: Number(light.on),
        lightness: light.brightness,
        ...light.colour,
        startHour: light.start.hour,
        startMin: String(light.start.minute).padStart(2, '0'),
        duration: getMonitorDuration(light.start, light.end),
      })
    },
  )
  let shown = first

  return Object.assign(kept, {
    coloured: true,
    preview(light?: NightLight) {
      shown = light ?? shown
      const { brightness, colour } = shown
      const preview = Boolean(light)
      const endData = api().lightData(LIGHT_MODE.white, colour)
      const command = { operation: Number(preview), mode: 1, brightness, lightMode: LIGHT_MODE.colour, endData }
      const send = () => say('ligthSwitchOpertaion', command)
      return state.tell({ subject: 'preview', change: {}, wish: {}, preview, isUrgent: !light, send })
    },
  })
}
