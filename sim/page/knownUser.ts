import { offers } from '../server/firmware'
import type { World } from '../world'

/** Somebody has used the app on this phone before: it logs in by itself. */
export function knowUser({ server, phone }: World, name: string) {
  const account = server.accounts.named(name)
  if (!account) throw new Error(`nobody is called ${name}`)
  phone.memory.secure.account = account.password
  localStorage.setItem('agree_license', '1')
  // They have declined the firmware that is offered. Whoever wants to be asked logs in by hand.
  const kinds = server.devices.of(account.userId).map(({ deviceType }) => deviceType)
  for (const { devType, devVer } of offers(kinds)) localStorage.setItem(`newver_${devType}_${devVer}`, '1')
  localStorage.setItem('userAccount', JSON.stringify({ lastUser: name, userId: String(account.userId) }))
}
