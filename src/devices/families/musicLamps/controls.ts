/*
 * Builds the controls of one device around a single `lamp` object. Light, sleep aid, alarms, night
 * light and gestures all receive it, so they share its link and state. The remembered settings in
 * `last` go both to the lamp and to `choiceOf`, which reads and updates them.
 */
import { kit } from '../../../platform/kit/kit'
import type { MusicLampApi } from '../../../platform/kit/musicLampApi'
import { ALBUM, OWN_MUSIC, sceneLamp as readers } from '../../../platform/kit/sceneLampApi'
import type { MakeControls } from '../../capabilities/controls'
import { lampFirmware } from '../../firmware/lampFirmware'
import { alarmsOf } from '../../protocols/sceneLamps/alarms'
import { type Codes, sceneLamp } from '../../protocols/sceneLamps/lamp'
import { lightOf } from '../../protocols/sceneLamps/light'
import { sleepAidOf } from '../../protocols/sceneLamps/sleepAid'
import { alarmOptions } from './alarms'
import { gestureOf } from './gestures'
import { choiceOf, musicLampSettings } from './light'
import { nightLightOf } from './nightLight'

declare module '../../kinds/deviceConfig' {
  interface Families {
    musicLamps: OverBluetooth
  }
}

/** The built-in tracks, whatever the server lists. */
const TRACKS = Array.from({ length: 8 }, (_, place) => ({ musicType: OWN_MUSIC, musicId: 30001 + place }))

const codes: Codes = {
  aid: { begin: 0, lightSwitchAtEnd: 0 },
  sleepAidLight: { mode: 1, lightMode: 0 },
  sound: { toWake: 0, toSleep: 2, stop: 2 },
  lightFields: (colour) => colour,
  // A change of volume sends only three fields, with `musicType` 0. A track with `musicId` 30003
  // and `playMode` 1 then becomes `musicType` 0, `musicId` 30003, `circle` 1. Otherwise the whole
  // track goes out, with `circle` added.
  musicFields(track, _, isVolume) {
    const { musicId, playMode: circle } = track
    return isVolume ? { musicType: 0, musicId, circle } : { ...track, circle }
  },
}

/** Bluetooth lamps that play music and detect gestures. */
const controls: MakeControls = (device) => {
  // A function, so that the kit is asked at each use and not when the controls are made.
  const api = () => kit().ql438bBleApi
  const last = musicLampSettings(device)
  const lamp = sceneLamp<MusicLampApi>(device, { api, readers, last, choice: choiceOf(last), codes })
  const { link } = lamp
  // Sends the tracks 30001 to 30008 as one album. The count is taken from the list, so the two
  // can't differ.
  const keepAlbum = () =>
    lamp.tellNow('albumConfig', { type: OWN_MUSIC, albumId: ALBUM, voiceNumber: TRACKS.length, musicList: TRACKS })
  return {
    link,
    /** The light tab would switch on another light, which ends the sleep aid. */
    get opensAt() {
      return lamp.state.confirmed.aid.on ? 'sleepAid' : 'light'
    },
    ready: lamp.state.ready,
    preview: lamp.state.preview,
    light: lightOf(lamp),
    sleepAid: sleepAidOf(lamp, { keepAlbum }),
    alarms: alarmsOf(lamp, alarmOptions(device)),
    nightLight: nightLightOf(lamp),
    gestures: { wave: gestureOf(lamp, 'wave'), hover: gestureOf(lamp, 'hover') },
    firmware: lampFirmware(link, api, device),
  }
}

export default controls
