import { launch } from '../platform/launch'
import { useRoot } from '../store/root'
import { isFirstScreen, useQuery } from './navigation'

/** The login with which the phone opens a page. It is in the query before or after the route. */
function useGivenLogin() {
  const asked = useQuery<{ sid: string; userId: string }>()
  return asked.sid ? asked : launch
}

/**
 * For pages that the phone may open directly. On a phone without a login, the one from the address is used. When the
 * page was opened from inside the app this does nothing.
 */
export function useLoginFromAddress() {
  const { sid, userId } = useGivenLogin()
  if (!isFirstScreen()) return { fromMessage: false }
  const store = useRoot()
  // An address may come from an attacker, so it never replaces an existing login. An incomplete login is ignored.
  const isSignedIn = store.userAccount.userId || store.cookie.sid
  if (!isSignedIn && sid && userId) {
    store.UPDATE_COOKIE({ sid })
    store.user.userId = userId
  }
  return { fromMessage: launch.routeParams !== undefined && launch.routeParams.jumpPush !== '0' }
}
