import { offers } from '../server/firmware'
import type { World } from '../world'

/** Prepares a phone on which this user has logged in before, so that the app logs in by itself. */
export function knowUser({ server, phone }: World, name: string) {
  const account = server.accounts.named(name)
  if (!account) throw new Error(`there is no account ${name}`)
  phone.memory.secure.account = account.password
  localStorage.setItem('agree_license', '1')
  // The user has declined the offered firmware before. A test that needs the offer logs in by hand.
  const kinds = server.devices.of(account.userId).map(({ deviceType }) => deviceType)
  for (const { devType, devVer } of offers(kinds)) localStorage.setItem(`newver_${devType}_${devVer}`, '1')
  localStorage.setItem('userAccount', JSON.stringify({ lastUser: name, userId: String(account.userId) }))
}
