import type { MusicLampApi } from '../../../src/platform/kit/musicLampApi'
import type { Family } from '../commands'
import { contentOf } from './blocks'
import type { MusicLamp } from './musicLamp'
import { changing, colourOf, sceneCommands } from './sceneCommands'

/** What a phone nearby can ask of a music lamp, and what it tells. */
export const musicLamps: Family<MusicLamp, MusicLampApi> = {
  commands: {
    ...sceneCommands,
    asistSleepOperation: changing((lamp, { request, lightSwitch, musicSwitch }) => {
      lamp.darken()
      if (request !== 0) return
      if (lightSwitch) lamp.shine('sleepAid', lamp.state.evening)
      lamp.state.plays = musicSwitch === 1
      lamp.keepAidTime()
    }),
    albumConfig({ state }, { musicList }) {
      state.album = musicList.map(({ musicId }) => musicId)
    },
    lightConfig({ state }, sent) {
      const { nightLightFlag, lightness, startHour, startMin, duration } = sent
      state.nightLight = {
        on: nightLightFlag === 1,
        hour: startHour,
        minute: Number(startMin),
        lasts: duration,
        brightness: lightness,
        colour: colourOf(sent),
      }
    },
    setGestureConfig({ state }, { endData }) {
      const [{ gestureOperation, number }] = contentOf(endData, 'gestureContentData')
      state[gestureOperation === 0 ? 'wave' : 'hover'] = number
    },
  },
  registrations: { registerPostMsgHanlder: null },
}
