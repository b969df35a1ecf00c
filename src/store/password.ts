import { id, record } from '../platform/read'
import { local } from '../platform/storage/local'
import { secureStore } from '../platform/storage/secureStore'

const KEY = 'account'

export const savePassword = (password: string) => secureStore.set(KEY, password)

/** If this fails, the next start tries it again. */
export const clearPassword = () => secureStore.remove(KEY)

const openAccount = record({ password: id })

/** Earlier versions stored the password as plain text with the account. It is moved to the secure store. */
export async function readPassword(): Promise<string> {
  const former = openAccount(local.get('userAccount'))
  if (!former) return secureStore.get(KEY)
  await savePassword(former.password)
  // Meanwhile a log-in or a log-out may have replaced the account.
  const { password, ...account } = openAccount(local.get('userAccount')) ?? {}
  if (password) local.set('userAccount', account)
  return former.password
}
