import { useRoot } from '../devices/store/root'
import { phone } from '../platform/bridge/phone'
import { launch } from '../platform/launch'
import { isFirstScreen, useQuery } from './navigation'

/**
 * For a page that the phone app may open by itself. It comes with the login that it is meant for, and stays hidden until
 * it asks to be shown. Opened from inside the app it changes nothing.
 */
export function useEntrance() {
  const { sid = launch.sid } = useQuery<{ sid: string }>()
  if (!isFirstScreen()) return { fromMessage: false }
  const store = useRoot()
  const { userId } = store.userAccount
  // An old message may be meant for somebody who used this phone before.
  if (!userId || !launch.userId || launch.userId === userId) {
    if (sid) store.UPDATE_COOKIE({ sid })
    if (launch.userId) store.UPDATE_USER({ userId: launch.userId })
  }
  phone.post('page/startShowH5', {})
  return { fromMessage: launch.routeParams !== undefined && launch.routeParams.jumpPush !== '0' }
}
