/*
 * Opens the profile page of one user and, from it, the dialogs for its rows. The steps of the walk
 * build on each other, so their order matters. The last two change the user on the server and
 * restart the app, and so need no particular page before them.
 */
import type { Visit } from '../../scripts/look/visit'
import { decline, field, row, says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function openProfile(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.locator('.me').tap()
  await says(phone, 'Personal Info')
}

const openWheels = (name: string) => async (phone: PhoneInHand) => {
  await row(phone, name).tap()
  await says(phone, 'Done')
}
/**
 * The step before has left its dialog open over the rows, so it is declined before the next row
 * can be tapped.
 */
const openNext = (name: string) => async (phone: PhoneInHand) => {
  await decline(phone)
  await openWheels(name)(phone)
}

const change = (phone: PhoneInHand, user: object, userExt: object = {}) =>
  phone.world(
    ({ server }, change) => {
      // Only the given fields are overwritten. The other fields, and the whole of userExt when it
      // is left out, stay as they are.
      Object.assign(server.accounts.user(1001).user, change.user)
      Object.assign(server.accounts.user(1001).userExt, change.userExt)
    },
    { user, userExt },
  )

/** Changes the profile on the server, and restarts the app to load it. */
const openAfterChange = (user: object, userExt?: object) => async (phone: PhoneInHand) => {
  await change(phone, user, userExt)
  await phone.restart()
  await openProfile(phone)
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      profile: openProfile,
      'typing a name': (phone) => field(phone, 'Nickname').focus(),
      gender: openWheels('Gender'),
      birthday: openNext('Birthday'),
      height: openNext('Height'),
      weight: openNext('Weight'),
      picture: async (phone) => {
        await decline(phone)
        await tap(phone, 'Camera')
        await says(phone, 'Get from Gallery')
      },
      'a new user': openAfterChange({ nickname: '', gender: 0, birthday: '', height: 0, weight: 0 }),
      'long name, feet and pounds': openAfterChange(
        { nickname: 'WWWWWWWWWWWWWWWWWW' },
        { heightType: 2, weightType: 2 },
      ),
    },
  },
] satisfies Visit[]
