/*
 * Handles the Bluetooth commands of a music lamp by extending the shared scene commands. The
 * spread comes first, so the handlers for music and clock below replace the shared ones, call
 * `need` with the field names of the case, and then delegate to the shared handler, which changes
 * the lamp and reports it. Album, night light and gesture settings go straight into the lamp's
 * state without a report.
 */
import type { MusicLampApi } from '../../../src/platform/kit/musicLampApi'
import { ALARM_OPERATION } from '../../../src/platform/kit/sceneLampApi'
import type { Family } from '../commands'
import { contentOf, need } from './blocks'
import type { MusicLamp } from './musicLamp'
import { changing, colourOf, sceneCommands } from './sceneCommands'

const SAMPLE = 'musicType musicId volume brightness'
const SETS_VOLUME = 3
const TO_SLEEP = 2

/** The operations and push messages of a music lamp over Bluetooth. */
export const musicLamps: Family<MusicLamp, MusicLampApi> = {
  commands: {
    ...sceneCommands,
    asistSleepOperation: changing((lamp, { request, lightSwitch, musicSwitch }) => {
      if (request !== 0) return lamp.darken()
      // A refusal must come before `darken`, so that the lamp keeps doing what it did.
      lamp.needAlbum(musicSwitch)
      lamp.darken()
      if (lightSwitch) lamp.shine('sleepAid', lamp.state.evening)
      lamp.play(musicSwitch)
      // Has to follow `darken`, which cancels the end of the sleep aid.
      lamp.restartAidTimer()
    }),
    musicOperation(lamp, sent, by) {
      const isTrack = sent.mode === TO_SLEEP && sent.operation !== SETS_VOLUME
      const [music] = contentOf(sent.endData, 'musicData')
      need(music, isTrack ? 'musicType musicId circle albumId currentIndex playMode' : 'musicType musicId')
      sceneCommands.musicOperation(lamp, sent, by)
    },
    clockOperation(lamp, sent, by) {
      const [operation, alarm] = contentOf(sent.endData, 'alarmData')
      if (operation === ALARM_OPERATION.preview) need(alarm, SAMPLE)
      if (operation === ALARM_OPERATION.delete) need(alarm, `${SAMPLE} aromaRate`)
      sceneCommands.clockOperation(lamp, sent, by)
    },
    albumConfig({ state }, { musicList }) {
      state.album = musicList.map(({ musicId }) => musicId)
    },
    lightConfig({ state }, sent) {
      const { nightLightFlag, lightness, startHour, startMin, duration } = sent
      // `isNight` counts minutes since the start modulo 1440, so the light may run past midnight:
      // with a start at 22:30 and 480 minutes, 01:00 gives -1290, then 150, which is still within.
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
