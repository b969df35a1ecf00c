import { local } from '../../platform/storage/local'
import { useRoot } from './root'

/** Needed for deleted accounts, which leave no `lastUser`. */
const KEY = 'hadUser'

export const noteLogOut = () => local.set(KEY, 1)

/** Whether a user has logged out of this phone, and none has logged in since. */
export function hasLoggedOut() {
  const { lastUser, userId } = useRoot().userAccount
  return !userId && Boolean(lastUser || local.get(KEY))
}
