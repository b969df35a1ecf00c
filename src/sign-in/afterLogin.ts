import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { refreshFriendRequests } from '../people/friends'
import { refreshReminder } from '../people/sleepReminder'
import { prepare } from '../ui/navigation'

/** Not even a fault of the app's own locks its user out. */
const report = (error: unknown) => console.error('after the log-in', error)

/** All that a sign-in loads before the home tabs open. Their code comes meanwhile. */
export function loadAfterLogin() {
  prepare('/index/HomePage')
  const loadings = [commonCallWhenLogin(), refreshReminder(), refreshFriendRequests()]
  return Promise.all(loadings.map((loading) => loading.catch(report)))
}
