import { download } from '../devices/music/download'
import { t } from '../i18n'
import { phone } from '../platform/bridge/phone'
import { kNetworkStatus } from '../platform/codes'
import type { MusicTrack } from '../platform/server/records'
import { ask } from './alerts/ask'
import { okOrToast, toast } from './components/toast'

const onMobileData = { content: 'download_music_no_wifi', cancel: 'give_up', advised: 'cancel' } as const

/** Downloads music to the phone. Over mobile data it asks first, once for each visit of the page. */
export function useMusicDownload() {
  let mobileDataAllowed = false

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

  /** Resolves with true if the track is on the phone now. Otherwise the user reads why not. */
  return async (track: MusicTrack) => (await mayDownload()) && okOrToast(await download(track))
}
