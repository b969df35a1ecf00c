import type { Visit } from '../../scripts/look/visit'
import { says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function openAccount(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.getByText('Account').tap()
  await says(phone, 'Delete Account')
}

export default [
  {
    user: 'anna@example.com',
    screens: {
      me: (phone) => tab(phone, 'Me').tap(),
      account: openAccount,
      'log out': async (phone) => {
        await openAccount(phone)
        await tap(phone, 'Log Out')
      },
      'delete account': async (phone) => {
        await openAccount(phone)
        await tap(phone, 'Delete Account')
      },
    },
  },
  { user: 'mei@example.com', screens: { 'account in China': openAccount } },
] satisfies Visit[]
