import type { MusicAlbum, MusicTrack } from '../../platform/server/records'
import { useRoot } from '../store/root'

const holds =
  (id: number) =>
  ({ localMusic }: MusicAlbum) =>
    localMusic.some(({ seqid }) => seqid === id)

const currentId = () => useRoot().musicInfo.musicId

/** The tracks of the album that is open: the last one with the current track, else the first. */
export function albumTracks(current = currentId()): MusicTrack[] {
  const { albumList } = useRoot()
  const album = [...albumList].reverse().find(holds(current)) ?? albumList[0]
  return album?.localMusic ?? []
}

export const isOnPhone = ({ seqid }: MusicTrack) => useRoot().musicInfo.downloaded.includes(seqid)

export const downloadMusic = (current = currentId()) => albumTracks(current).filter(isOnPhone)

export function currentMusic(): MusicTrack | undefined {
  const ready = downloadMusic()
  const tracks = ready.length ? ready : albumTracks()
  return tracks.find(({ seqid }) => seqid === currentId()) ?? tracks[0]
}

/** The next track on the phone; behind the last one comes the first. A phone with a single track gets another one. */
export function nextMusic(): MusicTrack | undefined {
  const ready = downloadMusic()
  const tracks = ready.length > 1 ? ready : albumTracks()
  const place = tracks.findIndex(({ seqid }) => seqid === currentMusic()?.seqid)
  return tracks[(place + 1) % tracks.length]
}
