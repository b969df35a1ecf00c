import { kit } from '../../../platform/kit/kit'
import type { MusicLampApi } from '../../../platform/kit/musicLampApi'
import { ALBUM, OWN_MUSIC, sceneLamp as readers } from '../../../platform/kit/sceneLampApi'
import type { MakeControls } from '../../capabilities/controls'
import { lampFirmware } from '../../firmware/lampFirmware'
import { alarmsOf } from '../../protocols/sceneLamps/alarms'
import { sceneLamp } from '../../protocols/sceneLamps/lamp'
import { lightOf } from '../../protocols/sceneLamps/light'
import { sleepAidOf } from '../../protocols/sceneLamps/sleepAid'
import { alarmManner } from './alarms'
import { gestureOf } from './gestures'
import { choiceOf, musicLampSettings } from './light'
import { nightLightOf } from './nightLight'

/** What it can play, whatever the server lists. */
const TRACKS = Array.from({ length: 8 }, (_, place) => ({ musicType: OWN_MUSIC, musicId: 30001 + place }))

const codes = {
  aid: { begin: 0, leavesLight: 0 },
  eveningLight: { mode: 1, lightMode: 0 },
  sound: { toWake: 0, toSleep: 2, ends: 2 },
}

/** Lamps nearby that play music and see hands above them. */
const controls: MakeControls = (device) => {
  const api = () => kit().ql438bBleApi
  const last = musicLampSettings(device)
  const lamp = sceneLamp<MusicLampApi>(device, { api, readers, last, choice: choiceOf(last), codes })
  const { link } = lamp
  const keepAlbum = () =>
    lamp.say('albumConfig', { type: OWN_MUSIC, albumId: ALBUM, voiceNumber: TRACKS.length, musicList: TRACKS })
  return {
    link,
    /** Whoever is falling asleep with it doesn't want other light. */
    get opensAt() {
      return lamp.state.does.aid.on ? 'sleepAid' : 'light'
    },
    ready: lamp.ready,
    light: lightOf(lamp),
    sleepAid: sleepAidOf(lamp, { keepAlbum }),
    alarms: alarmsOf(lamp, alarmManner(device)),
    nightLight: nightLightOf(lamp),
    gestures: { wave: gestureOf(lamp, 'wave'), hover: gestureOf(lamp, 'hover') },
    firmware: lampFirmware(link, api, device),
  }
}

export default controls
