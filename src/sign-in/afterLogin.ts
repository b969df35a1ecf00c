import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { refreshFriendRequests } from '../people/friends'
import { refreshReminder } from '../people/sleepReminder'
import { prepare } from '../ui/navigation'

/** An error while loading must not prevent the log-in. */
const report = (error: unknown) => console.error('after the log-in', error)

/** Loads all data that the tabs need. Their code is loaded at the same time. */
export function loadAfterLogin() {
  prepare('/index/HomePage')
  const loadings = [commonCallWhenLogin(), refreshReminder(), refreshFriendRequests()]
  return Promise.all(loadings.map((loading) => loading.catch(report)))
}
