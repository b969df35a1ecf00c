import { local } from '../platform/storage/local'
import { useRoot } from '../store/root'

/** Needed for deleted accounts, which leave no `lastUser`. */
const KEY = 'hadUser'

export const noteLogOut = () => local.set(KEY, 1)

/**
 * The server has refused the saved password. In the store, this would close the user's screens at once, perhaps during
 * a night. So it writes only what the store reads at the next start, which then begins with a log-in, even if a push
 * message opens the app.
 */
export const noteRefusal = () => local.set('mustLogIn', 1)

export function noteLogIn() {
  useRoot().mustLogIn = false
  // The store doesn't know of a refusal that was only written.
  local.remove('mustLogIn')
}

/** Whether a user has logged out of this phone, and none has logged in since. */
export function hasLoggedOut() {
  const { lastUser, userId } = useRoot().userAccount
  return !userId && Boolean(lastUser || local.get(KEY))
}

/** Whether this phone opens no user's screens without a log-in. */
export const isClosed = () => useRoot().mustLogIn || hasLoggedOut()
