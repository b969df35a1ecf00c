import type { World } from '../world'

/** Somebody has used the app on this phone before: it logs in by itself. */
export function knowUser({ server, phone }: World, name: string) {
  const account = server.accounts.named(name)
  if (!account) throw new Error(`nobody is called ${name}`)
  phone.memory.secure.account = account.password
  localStorage.setItem('agree_license', '1')
  localStorage.setItem('userAccount', JSON.stringify({ lastUser: name, userId: String(account.userId) }))
}
