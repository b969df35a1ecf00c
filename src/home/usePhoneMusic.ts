import { isW672m } from '../devices/kinds/predicates'
import { hasAidDevice } from '../devices/kinds/selection'
import { assistTimerManager } from '../devices/music/assistTimer'
import { download } from '../devices/music/download'
import { leaveMusicToDevice, loadMusicInfo, playPhoneMusic } from '../devices/music/player'
import { isOnPhone } from '../devices/music/tracks'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { phone } from '../platform/bridge/phone'
import { kNetworkStatus } from '../platform/codes'
import type { Failure, Result } from '../platform/result'
import type { MusicTrack } from '../platform/server/records'
import { ask } from '../ui/alerts/ask'
import { toast } from '../ui/components/toast'
import { useLatest } from '../ui/lifetime'

function succeeded(answer: Result<unknown, Failure>): boolean {
  if (!answer.ok) toast(answer.message)
  return answer.ok
}

const onMobileData = { content: 'download_music_no_wifi', cancel: 'give_up', advised: 'cancel' } as const

/** Plays sleep music on the phone, and fetches what is not there yet. */
export function usePhoneMusic() {
  const store = useRoot()
  const latest = useLatest()
  /** Asked for once a visit. */
  let mobileDataAllowed = false

  const [, monitor] = getSleepAidAndMonitorDevice()
  const hasAid = hasAidDevice(store.deviceList)
  if (hasAid) leaveMusicToDevice()
  else loadMusicInfo()

  async function mayDownload(): Promise<boolean> {
    const network = await phone.ask('network/status')
    const status = network.ok ? network.data.status : kNetworkStatus.NotReachable
    if (status === kNetworkStatus.Wifi) return true
    if (status === kNetworkStatus.ViaWWAN) {
      mobileDataAllowed ||= (await ask(onMobileData)) === 'confirm'
      return mobileDataAllowed
    }
    toast(t('login_fail'))
    return false
  }

  const fetched = async (track: MusicTrack) =>
    isOnPhone(track) || ((await mayDownload()) && succeeded(await download(track)))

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
