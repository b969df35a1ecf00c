import { local } from '../../platform/storage/local'
import { useRoot } from './root'

/** A deleted account leaves no name that could tell it. */
const KEY = 'hadUser'

export const noteLogOut = () => local.set(KEY, 1)

/** Somebody has logged out of this phone, and nobody has logged in since. */
export function hasLoggedOut() {
  const { lastUser, userId } = useRoot().userAccount
  return !userId && Boolean(lastUser || local.get(KEY))
}
