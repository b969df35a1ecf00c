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
  const account = openAccount(local.get('userAccount'))
  if (!account) return secureStore.get(KEY)
  const { password, ...rest } = account
  await savePassword(password)
  local.set('userAccount', rest)
  return password
}
