import type { MusicPillowApi } from '../../../platform/kit/musicPillow'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { versionNumber } from '../../../platform/versionNumber'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { forgetTip, pillowAlarms } from './pillowAlarms'
import { defaultMusic, pillowMusic, speakerStop } from './pillowMusic'

/** The last firmware with music settings that newer ones can't use. */
const FORMER_SETTINGS = 1.45

const AGAIN = { _retryTimes: 3, _retryInterval: 500 }
const SPEAKER = { operation: 0, duration: 45, timeout: 1000 } as const

/** The pillow tries an alarm's sound with the player of its music, so both share its state. */
function musicAndAlarms(link: BluetoothConnection<MusicPillowApi>, device: BoundDevice) {
  const { tellPreview, ...music } = pillowMusic(link, device)
  return { ...music, alarms: pillowAlarms(link, device, tellPreview) }
}

/** The additional functions of a pillow with a speaker. */
export const musicPillow = (link: BluetoothConnection<MusicPillowApi>, device: BoundDevice) => ({
  async soundsVersion() {
    const answer = await link.ask('getMusicVer', {})
    return answer.ok ? answer.data.musicVer : undefined
  },

  /** After an old firmware the music settings have to be replaced. */
  async afterUpgrade(versionBefore: string) {
    if (versionNumber(versionBefore) > FORMER_SETTINGS) return
    const { ok } = await link.askNow('smartStopPlay', { ...SPEAKER, ...AGAIN })
    if (ok) await link.askNow('sleepAidOperation', { ...defaultMusic, timeout: 3000, ...AGAIN })
  },

  more: {
    ...musicAndAlarms(link, device),
    phoneMusic: speakerStop(link),
    forget: () => forgetTip(device),
  },
})
