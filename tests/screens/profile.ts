import type { Visit } from '../../scripts/look/visit'
import { field, says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function openProfile(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.locator('.me').tap()
  await says(phone, 'Personal Info')
}

const openWheels = (row: string) => async (phone: PhoneInHand) => {
  await openProfile(phone)
  await phone.screen.locator('.qv-cell', { hasText: row }).tap()
  await says(phone, 'Done')
}

const change = (phone: PhoneInHand, user: object, userExt: object = {}) =>
  phone.world(
    ({ server }, change) => {
      Object.assign(server.accounts.user(1001).user, change.user)
      Object.assign(server.accounts.user(1001).userExt, change.userExt)
    },
    { user, userExt },
  )

/** The app learns of another profile at the next log-in. */
const openAfterChange = (user: object, userExt?: object) => async (phone: PhoneInHand) => {
  await change(phone, user, userExt)
  await phone.restart()
  await openProfile(phone)
}

export default [
  {
    user: 'anna@example.com',
    screens: {
      profile: openProfile,
      'a new user': openAfterChange({ nickname: '', gender: 0, birthday: '', height: 0, weight: 0 }),
      'long name, feet and pounds': openAfterChange(
        { nickname: 'WWWWWWWWWWWWWWWWWW' },
        { heightType: 2, weightType: 2 },
      ),
      'typing a name': async (phone) => {
        await openProfile(phone)
        await field(phone, 'Nickname').focus()
      },
      picture: async (phone) => {
        await openProfile(phone)
        await tap(phone, 'Camera')
        await says(phone, 'Get from Gallery')
      },
      gender: openWheels('Gender'),
      birthday: openWheels('Birthday'),
      height: openWheels('Height'),
      weight: openWheels('Weight'),
    },
  },
] satisfies Visit[]
