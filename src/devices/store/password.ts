import { id, record } from '../../platform/read'
import { local } from '../../platform/storage/local'
import { secureStore } from '../../platform/storage/secureStore'

const KEY = 'account'

export const savePassword = (password: string) => secureStore.set(KEY, password)

/** A phone that could not clear the password is asked again at the next start. */
export const clearPassword = () => secureStore.remove(KEY)

const openAccount = record({ password: id })

/** Earlier versions kept the password beside the account. It moves to the secure store and leaves the plain text. */
export async function readPassword(): Promise<string> {
  const account = openAccount(local.get('userAccount'))
  if (!account) return secureStore.get(KEY)
  const { password, ...rest } = account
  await savePassword(password)
  local.set('userAccount', rest)
  return password
}
