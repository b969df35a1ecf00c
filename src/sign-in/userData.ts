import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { refreshFriendRequests } from '../people/friends'
import { startReminder } from '../people/sleepReminder'

/** An error while loading must not prevent the log-in. */
const report = (error: unknown) => console.error('after the log-in', error)

/** Loads all data that the tabs need. */
export function loadUserData() {
  const loadings = [commonCallWhenLogin(), startReminder(), refreshFriendRequests()]
  return Promise.all(loadings.map((loading) => loading.catch(report)))
}
