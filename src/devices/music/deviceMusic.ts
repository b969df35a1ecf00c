import { api } from '../../platform/server/client'
import type { MusicAlbum, MusicTrack } from '../../platform/server/records'
import type { DeviceKindCode } from '../kinds/codes'

/** The sounds that devices of a kind have themselves. Nothing when the server doesn't tell. */
export async function soundsOf(deviceType: DeviceKindCode) {
  const answer = await api.deviceMusic({ deviceType })
  return answer.ok ? answer.data : undefined
}

/** Its sleep music as one album without a name. What the server has told once needn't be asked for again. */
export function sleepMusicOf(deviceType: DeviceKindCode) {
  let known: MusicAlbum[] | undefined
  return async () => {
    const sounds = known ? undefined : await soundsOf(deviceType)
    if (sounds) known = [{ albumName: '', indexPic: '', localMusic: sounds.allMusicSleep }]
    return known
  }
}

/** What the screen shows is what plays: the first of these that the device has, or else its first track. */
export function chooseTrack(albums: MusicAlbum[], ...wanted: number[]): MusicTrack | undefined {
  const tracks = albums.flatMap(({ localMusic }) => localMusic)
  const known = wanted.map((id) => tracks.find(({ seqid }) => seqid === id))
  return known.find(Boolean) ?? tracks[0]
}
