import { shallowRef } from 'vue'
import type { MusicAlbum, MusicTrack } from '../../platform/server/records'
import { useRoot } from '../store/root'

const opened = shallowRef<MusicAlbum>()

/** Its user plays from this album now. */
export function openAlbum(album: MusicAlbum) {
  opened.value = album
}

/**
 * The album that plays. A track may stand in several: the one that was opened counts, else the last. The first one stands
 * in for a track that isn't there.
 */
export function albumWith(current: number, albums: MusicAlbum[]): MusicAlbum | undefined {
  const holding = albums.filter(({ localMusic }) => localMusic.some(({ seqid }) => seqid === current))
  return holding.find((album) => album === opened.value) ?? holding.pop() ?? albums[0]
}

const currentId = () => useRoot().musicInfo.musicId

export const albumTracks = (current = currentId()): MusicTrack[] =>
  albumWith(current, useRoot().albumList)?.localMusic ?? []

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
