import { shallowRef } from 'vue'
import type { MusicAlbum, MusicTrack } from '../../platform/server/records'
import { useRoot } from '../../store/root'

const opened = shallowRef<MusicAlbum>()

/** Remembers the album from which the user plays. */
export function openAlbum(album: MusicAlbum) {
  opened.value = album
}

/**
 * The album of the current track. If several have the track, it is the opened one, or else the last of them. If none
 * has it, it is the first album.
 */
export function albumWith(current: number, albums: MusicAlbum[]): MusicAlbum | undefined {
  const holding = albums.filter(({ localMusic }) => localMusic.some(({ seqid }) => seqid === current))
  return holding.find((album) => album === opened.value) ?? holding.pop() ?? albums[0]
}

const currentId = () => useRoot().musicInfo.musicId

export const albumTracks = (current = currentId()): MusicTrack[] =>
  albumWith(current, useRoot().albumList)?.localMusic ?? []

export const isOnPhone = ({ seqid }: MusicTrack) => useRoot().musicInfo.downloaded.includes(seqid)

/** The downloaded tracks of the album. */
export const downloadMusic = (current = currentId()) => albumTracks(current).filter(isOnPhone)

export function currentMusic(): MusicTrack | undefined {
  const ready = downloadMusic()
  const tracks = ready.length ? ready : albumTracks()
  return tracks.find(({ seqid }) => seqid === currentId()) ?? tracks[0]
}

/** The next downloaded track; after the last one the first. With fewer than two, the next track of the album. */
export function nextMusic(): MusicTrack | undefined {
  const ready = downloadMusic()
  const tracks = ready.length > 1 ? ready : albumTracks()
  const place = tracks.findIndex(({ seqid }) => seqid === currentMusic()?.seqid)
  return tracks[(place + 1) % tracks.length]
}
