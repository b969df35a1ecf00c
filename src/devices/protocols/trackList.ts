import type { MusicAlbum } from '../../platform/server/records'
import { beginMoment } from '../../platform/time/moment'
import type { Outcome } from '../capabilities/outcome'
import { chooseTrack } from '../music/deviceMusic'

/** The server's list of a device's music. The sleep aid starts without it: only the choice of a track needs it. */
export function trackList(ask: () => Promise<MusicAlbum[] | undefined>) {
  let albums: MusicAlbum[] = []
  let loading: ReturnType<typeof ask> | undefined

  async function read() {
    const reported = await ask()
    albums = reported ?? albums
    loading = undefined
    return reported
  }

  /** The player and the sleep aid both load the list when their page opens: one request serves them. */
  function load() {
    loading ??= read()
    return loading
  }

  return {
    load,
    get tracks() {
      return albums.flatMap(({ localMusic }) => localMusic)
    },
    /** The first of these tracks that the device has, or else its first track; `undefined` until the list is loaded. */
    choose: (...wanted: number[]) => chooseTrack(albums, ...wanted)?.seqid,
    /** For music that has started before the list was loaded: calls `catchUp` if the list comes soon. */
    async whenLoadedAfter(begun: Promise<Outcome>, catchUp: () => unknown) {
      if (albums.length) return
      const isInTime = beginMoment()
      const [outcome, list] = await Promise.all([begun, load()])
      if (outcome === 'done' && list && isInTime()) catchUp()
    },
  }
}
