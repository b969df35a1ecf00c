import { api } from '../../platform/server/client'
import { deviceSounds, type MusicAlbum, type MusicTrack } from '../../platform/server/records'
import { scoped, session } from '../../platform/storage/local'
import type { DeviceKindCode } from '../kinds/codes'

/** The built-in sounds of a kind of device, loaded once per launch. `undefined` if the request fails. */
export async function soundsOf(deviceType: DeviceKindCode) {
  const key = scoped(`devicetype${deviceType}`, 'MusicData')
  const kept = deviceSounds(session.get(key))
  if (kept?.allMusicClock.length || kept?.allMusicSleep.length) return kept
  const answer = await api.deviceMusic({ deviceType })
  if (answer.ok) session.set(key, answer.data)
  return answer.ok ? answer.data : undefined
}

/** The built-in sleep music, as one album without a name. */
export const sleepMusicOf = (deviceType: DeviceKindCode) => async (): Promise<MusicAlbum[] | undefined> => {
  const sounds = await soundsOf(deviceType)
  return sounds && [{ albumName: '', indexPic: '', localMusic: sounds.allMusicSleep }]
}

/** The first of the wanted tracks that the device has, or else its first track. */
export function chooseTrack(albums: MusicAlbum[], ...wanted: number[]): MusicTrack | undefined {
  const tracks = albums.flatMap(({ localMusic }) => localMusic)
  const known = wanted.map((id) => tracks.find(({ seqid }) => seqid === id))
  return known.find(Boolean) ?? tracks[0]
}
