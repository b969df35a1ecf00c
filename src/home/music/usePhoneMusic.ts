import { isW672m } from '../../devices/kinds/predicates'
import { hasAidDevice } from '../../devices/kinds/selection'
import { assistTimerManager } from '../../devices/music/assistTimer'
import { loadMusicInfo, playPhoneMusic, stopPhoneMusic } from '../../devices/music/player'
import { isOnPhone } from '../../devices/music/tracks'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { useRoot } from '../../devices/store/root'
import type { MusicTrack } from '../../platform/server/records'
import { succeeded } from '../../ui/components/toast'
import { useLatest } from '../../ui/lifetime'
import { useMusicDownload } from '../../ui/useMusicDownload'

/** Plays sleep music on the phone, and fetches what is not there yet. */
export function usePhoneMusic() {
  const store = useRoot()
  const latest = useLatest()
  const fetch = useMusicDownload()

  const [, monitor] = getSleepAidAndMonitorDevice()
  const hasAid = hasAidDevice(store.deviceList)
  if (hasAid) stopPhoneMusic()
  else loadMusicInfo()

  const fetched = async (track: MusicTrack) => isOnPhone(track) || fetch(track)

  /** Of several tracks that are on their way the one that was wanted last will play. */
  function play(track: MusicTrack) {
    const { playing } = store.musicInfo
    latest(fetched(track), async (ready) => {
      // Music that ended during a long download, perhaps for a sleeper, doesn't begin again.
      if (ready && (!playing || store.musicInfo.playing)) succeeded(await playPhoneMusic(track))
    })
  }

  const stop = () => latest(assistTimerManager.stop(), succeeded)

  /** The music pillow has music of its own. */
  return { isOffered: !hasAid && !isW672m(monitor.deviceType), play, stop }
}
