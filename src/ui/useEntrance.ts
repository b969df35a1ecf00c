import { useRoot } from '../devices/store/root'
import { phone } from '../platform/bridge/phone'
import { launch } from '../platform/launch'
import { isFirstScreen, useQuery } from './navigation'

/** The login that the phone app opens a page with. It stands behind the page's name, or before it. */
function useGivenLogin() {
  const asked = useQuery<{ sid: string; userId: string }>()
  return asked.sid ? asked : launch
}

/**
 * For a page that the phone app may open by itself. On a new phone it comes with the login that it is meant for, and it
 * stays hidden until it asks to be shown. Opened from inside the app it changes nothing.
 */
export function useEntrance() {
  const { sid, userId } = useGivenLogin()
  if (!isFirstScreen()) return { fromMessage: false }
  const store = useRoot()
  // Anybody can write an address. Who is signed in, also by an earlier message, stays that. Half of a login is none.
  const isSignedIn = store.userAccount.userId || store.cookie.sid
  if (!isSignedIn && sid && userId) {
    store.UPDATE_COOKIE({ sid })
    store.UPDATE_USER({ userId })
  }
  phone.post('page/startShowH5', {})
  return { fromMessage: launch.routeParams !== undefined && launch.routeParams.jumpPush !== '0' }
}
