import { api } from '../../platform/server/client'
import { deviceSounds, type MusicAlbum, type MusicTrack } from '../../platform/server/records'
import { scoped, session } from '../../platform/storage/local'
import type { DeviceKindCode } from '../kinds/codes'

/** The sounds that devices of a kind have themselves, asked for once a launch. Nothing when the server doesn't tell. */
export async function soundsOf(deviceType: DeviceKindCode) {
  const key = scoped(`devicetype${deviceType}`, 'MusicData')
  const kept = deviceSounds(session.get(key))
  if (kept?.allMusicClock.length || kept?.allMusicSleep.length) return kept
  const answer = await api.deviceMusic({ deviceType })
  if (answer.ok) session.set(key, answer.data)
  return answer.ok ? answer.data : undefined
}

/** Its sleep music as one album without a name. */
export const sleepMusicOf = (deviceType: DeviceKindCode) => async (): Promise<MusicAlbum[] | undefined> => {
  const sounds = await soundsOf(deviceType)
  return sounds && [{ albumName: '', indexPic: '', localMusic: sounds.allMusicSleep }]
}

/** What the screen shows is what plays: the first of these that the device has, or else its first track. */
export function chooseTrack(albums: MusicAlbum[], ...wanted: number[]): MusicTrack | undefined {
  const tracks = albums.flatMap(({ localMusic }) => localMusic)
  const known = wanted.map((id) => tracks.find(({ seqid }) => seqid === id))
  return known.find(Boolean) ?? tracks[0]
}
