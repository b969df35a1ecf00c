import type { MusicPillowApi } from '../../../platform/kit/musicPillow'
import type { BluetoothWay } from '../../links/overBluetooth'

/** The last firmware whose settings for music a newer one can't use. */
const FORMER_SETTINGS = 1.45

const AGAIN = { _retryTimes: 3, _retryInterval: 500 }
const SPEAKER = { operation: 0, duration: 45, timeout: 1000 } as const
const MUSIC = {
  musicSwitch: 0,
  musicId: 31163,
  volume: 4,
  loop: 1,
  smartSleepAid: 0,
  sleepAidStopDuration: 45,
  timeout: 3000,
} as const

/** What a pillow with a speaker does beside watching over a night. */
export const musicPillow = (link: BluetoothWay<MusicPillowApi>) => ({
  async soundsVersion() {
    const answer = await link.ask('getMusicVer', {})
    return answer.ok ? answer.data.musicVer : undefined
  },

  /** A pillow that comes from an old firmware begins with settings that the new one knows. */
  async settleIn(versionBefore: string) {
    if (parseFloat(versionBefore) > FORMER_SETTINGS) return
    const { ok } = await link.askNow('smartStopPlay', { ...SPEAKER, ...AGAIN })
    if (ok) await link.askNow('sleepAidOperation', { ...MUSIC, ...AGAIN })
  },
})
