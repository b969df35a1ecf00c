/*
 * Leads to the account pages of two users. Steps of a `walk` build on each other, so their order
 * counts: each begins where the last one stopped. Those under `screens` find their own way from
 * the start.
 */
import type { Visit } from '../../scripts/look/visit'
import { back, decline, field, says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function openAccount(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.getByText('Account').tap()
  await says(phone, 'Delete Account')
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      me: (phone) => tab(phone, 'Me').tap(),
      account: openAccount,
      'new password': async (phone) => {
        await phone.screen.getByText('Change Password').tap()
        await phone.screen.getByLabel('Old Password').fill('moonlight1')
      },
      'delete account': async (phone) => {
        // Leaves the password form of the step before.
        await back(phone)
        await tap(phone, 'Delete Account')
      },
      'log out': async (phone) => {
        await decline(phone)
        await tap(phone, 'Log Out')
      },
    },
  },
  {
    user: 'mei@example.com',
    screens: {
      'account in China': openAccount,
      'phone number': async (phone) => {
        // Takes the first name off the account on the server. The restart makes the app load the
        // account without it.
        await phone.world(({ server }) => server.accounts.named('mei@example.com')?.names.shift())
        await phone.restart()
        await openAccount(phone)
        await phone.screen.getByText('Phone Number').tap()
        await field(phone, 'Phone Number').fill('13800001111')
        await tap(phone, 'Send')
        await says(phone, 'Verification Code Sent')
      },
    },
  },
] satisfies Visit[]
