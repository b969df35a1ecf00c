import type { MusicAlbum } from '../../platform/server/records'
import type { Outcome } from '../capabilities/outcome'
import { chooseTrack } from '../music/deviceMusic'

/** What the server lists of a device's music. An evening begins without it; only the choice of a track needs it. */
export function trackList(ask: () => Promise<MusicAlbum[] | undefined>) {
  let albums: MusicAlbum[] = []

  async function load() {
    const told = await ask()
    albums = told ?? albums
    return told
  }

  return {
    load,
    get tracks() {
      return albums.flatMap(({ localMusic }) => localMusic)
    },
    /** The first of these that the device has, or else its first track; nothing while the list isn't there. */
    choose: (...wanted: number[]) => chooseTrack(albums, ...wanted)?.seqid,
    /** For music that has `begun` before the list was there. */
    async whenLate(begun: Promise<Outcome>, catchUp: () => unknown) {
      if (albums.length) return
      const [outcome, list] = await Promise.all([begun, load()])
      if (outcome === 'done' && list) catchUp()
    },
  }
}
