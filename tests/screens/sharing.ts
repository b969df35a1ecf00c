/*
 * Shows the sharing pages of a bed, for different holders of its sides. openSide joins openSharing
 * and openOtherSide, which the walk also uses one by one. The entries under screens change the
 * server before they call openSide, so that the pages load the changed data.
 */
import type { Visit } from '../../scripts/look/visit'
import { back, row, says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function openSharing(phone: PhoneInHand) {
  // The tab shows that the app has started and can follow a change of its address.
  await tab(phone, 'Me').waitFor()
  await phone.screen.locator('html').evaluate(() => {
    // A new hash changes the page without loading the app again.
    location.hash = '#/sharemanager?deviceType=38'
  })
  await says(phone, 'ON')
}

async function openOtherSide(phone: PhoneInHand) {
  await row(phone, 'Add Another User').tap()
  await says(phone, 'You can share the other side')
}

async function openSide(phone: PhoneInHand) {
  await openSharing(phone)
  await openOtherSide(phone)
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      'shared bed': openSharing,
      'shared data': async (phone) => {
        await row(phone, 'Data Sharing').tap()
        await says(phone, 'To stop sharing')
      },
      'a side with a user': async (phone) => {
        await back(phone)
        await openOtherSide(phone)
      },
      'warning about the sleeper': (phone) => tap(phone, 'Modify'),
    },
    screens: {
      'a side with a long name': async (phone) => {
        await phone.world(({ server }) => {
          server.accounts.user(1002).user.nickname = 'WWWWWWWWWWWWWWWW'
        })
        await openSide(phone)
      },
      'warning about a sleeper without a name': async (phone) => {
        await phone.world(({ server }) => {
          server.accounts.user(1002).user.nickname = ''
        })
        await openSide(phone)
        await tap(phone, 'Modify')
      },
      'a free side': async (phone) => {
        // User 1002 has the other side, so it becomes free when their devices are forgotten.
        await phone.world(({ server }) => server.devices.forget(1002))
        await openSide(phone)
      },
    },
  },
  {
    user: 'ben@example.com',
    screens: { 'a side, seen from the right': openSide },
  },
] satisfies Visit[]
