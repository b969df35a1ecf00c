import { getDeviceConfig } from '../../devices/kinds/registry'
import { hasAidDevice } from '../../devices/kinds/selection'
import { assistTimerManager } from '../../devices/music/assistTimer'
import { loadMusicInfo, playPhoneMusic, stopPhoneMusic } from '../../devices/music/player'
import { isOnPhone } from '../../devices/music/tracks'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import type { MusicTrack } from '../../platform/server/records'
import { beginMoment, LONG_WAY } from '../../platform/time/moment'
import { useRoot } from '../../store/root'
import { okOrToast } from '../../ui/components/toast'
import { useLatest } from '../../ui/lifetime'
import { useMusicDownload } from '../../ui/useMusicDownload'

/** Plays sleep music on the phone, and downloads missing tracks. */
export function usePhoneMusic() {
  const store = useRoot()
  const latest = useLatest()
  const download = useMusicDownload()

  const { monitor } = getSleepAidAndMonitorDevice()
  const hasAid = hasAidDevice(store.deviceList)
  if (hasAid) stopPhoneMusic()
  else loadMusicInfo()

  const bringToPhone = async (track: MusicTrack) => isOnPhone(track) || download(track)

  /** When several tracks are being downloaded, the last chosen one will play. */
  async function play(track: MusicTrack) {
    const { playing } = store.musicInfo
    const isInTime = beginMoment(LONG_WAY)
    const isReady = (await latest(bringToPhone(track))) && isInTime()
    // Don't start again if the music was stopped during the download: the user may be asleep.
    if (isReady && (!playing || store.musicInfo.playing)) okOrToast(await playPhoneMusic(track))
  }

  const stop = () => latest(assistTimerManager.stop()).then(okOrToast)

  /** The monitor can play sleep music itself. */
  const hasOwnMusic = getDeviceConfig(monitor.deviceType).homeScreens?.sleep_music2
  return { isOffered: !hasAid && !hasOwnMusic, play, stop }
}
