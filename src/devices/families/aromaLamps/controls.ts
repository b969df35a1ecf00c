/*
 * Puts together the controls of the aroma light. One `lamp` with its link and one set of
 * remembered settings are shared by the light, sleep aid, alarms, scent and key, so a change in
 * one part is seen by the others. `codes` tells the shared lamp code which numbers and fields this
 * model expects. Resetting also has to clear what the app believes the light has stored.
 */
import type { AromaLightApi } from '../../../platform/kit/aromaLightApi'
import { kit } from '../../../platform/kit/kit'
import { ALBUM, OWN_MUSIC, sceneLamp as readers } from '../../../platform/kit/sceneLampApi'
import type { MakeControls } from '../../capabilities/controls'
import { lampFirmware } from '../../firmware/lampFirmware'
import { alarmsOf } from '../../protocols/sceneLamps/alarms'
import { type Codes, sceneLamp } from '../../protocols/sceneLamps/lamp'
import { lightOf } from '../../protocols/sceneLamps/light'
import { sleepAidOf } from '../../protocols/sceneLamps/sleepAid'
import { alarmOptions } from './alarms'
import { aromaOf, aromaTimersOf, DEFAULT_RATE } from './aroma'
import { centreKeyOf } from './centreKey'
import { aromaLightSettings, choiceOf } from './light'

/**
 * Merged into the interface declared elsewhere, so that the type checker knows this family.
 */
declare module '../../kinds/deviceConfig' {
  interface Families {
    aromaLamps: OverBluetooth
  }
}

const codes: Codes = {
  aid: { begin: 1, lightSwitchAtEnd: 1, allOff: 0 },
  dim: 2,
  sleepAidLight: { mode: 2, lightMode: 1 },
  sound: { toWake: 1, toSleep: 3, stop: 0 },
  // This lamp needs all fields each time.
  lightFields: (colour, brightness) => ({ ...colour, brightness }),
  // Volume 0 is sent as 1. With `repeatsOne` the `cycle` is 1, otherwise 0.
  musicFields: (track, { repeatsOne, volume }) => ({ ...track, cycle: Number(repeatsOne), volum: volume || 1 }),
}

/** The aroma light: a lamp that also plays music and scents the bedroom. */
const controls: MakeControls = (device) => {
  const api = () => kit().rv22605Api
  const last = aromaLightSettings(device)
  const lamp = sceneLamp<AromaLightApi>(device, { api, readers, last, choice: choiceOf(last), codes })
  const { link } = lamp
  const alarms = alarmsOf(lamp, alarmOptions(device))
  const aromaTimers = aromaTimersOf(lamp)
  return {
    link,
    // Uses the confirmed state, so a sleep aid that was just requested doesn't count yet.
    get opensAt() {
      return lamp.state.confirmed.aid.on ? 'sleepAid' : 'light'
    },
    ready: lamp.state.ready,
    preview: lamp.state.preview,
    light: Object.assign(lightOf(lamp), { shinesOnceFound: true as const }),
    sleepAid: sleepAidOf(lamp, {
      async keepAlbum(tracks) {
        const { hasAlbum, sleepAidMusicID } = last.settings
        // With no tracks to send, an album that is already in the light stays as it is.
        if (!tracks.length && hasAlbum) return
        // Without an album the light at least gets the remembered track: an empty list then
        // becomes an album with `voiceNumber` 1.
        const known = tracks.length ? tracks : [{ seqid: sleepAidMusicID }]
        const music = known.map((track) => ({ ...track, musicId: track.seqid, musicType: OWN_MUSIC }))
        const endData = api().musicListData(music)
        const album = { musicType: OWN_MUSIC, albumId: ALBUM, voiceNumber: music.length, endData }
        // Noted just on success, so a failed attempt is made again next time.
        if ((await lamp.tellNow('albumConfig', album)) === 'done') last.remember({ hasAlbum: 1 })
      },
      aroma: {
        // A getter, since the rate in `last` changes whenever the scent is set.
        get rate() {
          return last.settings.rate
        },
        // Switching the scent off has stored 0, with which the sleep aid would begin without
        // scent. Any other rate is kept.
        renew: () => last.settings.rate || last.remember({ rate: DEFAULT_RATE }),
      },
    }),
    alarms,
    aroma: aromaOf(lamp, last),
    aromaTimers,
    centreKey: centreKeyOf(lamp),
    firmware: lampFirmware(link, api, device),
    async reset(isInTime) {
      const { ok } = await link.askNow('retSystemInfo', { isInTime })
      // The reset has also deleted the album, so the next `keepAlbum` must send one even without
      // new tracks.
      if (ok) last.remember({ hasAlbum: 0 })
      // The server still lists the alarms and timers that the light has lost.
      if (ok) await Promise.all([alarms.lose?.(), aromaTimers.lose?.()])
      return ok
    },
  }
}

export default controls
