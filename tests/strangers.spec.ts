import type { Entrance } from '../sim/things'
import { row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const ANNA = 1001
const BEN = '1002'

/** Only a tap in the app may change any of this, whatever opened it. */
const belongings = (phone: PhoneInHand) =>
  phone.world(({ phone, devices, server }) => ({
    login: localStorage.getItem('cookie'),
    user: JSON.parse(localStorage.getItem('user') || '{}').userId,
    messages: phone.alias,
    owners: devices.all.map(({ deviceId }) => server.devices.holdings(deviceId).map(({ userId }) => userId)),
    firmware: devices.all.map(({ state }) => state.version),
  }))

type Opening = [how: string, opens: Entrance, shows: string]

const at = (route: string, params = {}): Entrance => ({ route, params })
const message = (route: string, login: object) => at(route, { 'routeParam-jumpPush': '1', ...login })

/** What a stranger can open the app with: old messages in the phone's list, and any address that they write. */
const whileSignedIn: Opening[] = [
  ['a login without its user', at('/FriendList', { sid: 'X' }), 'Mine Friends'],
  ['a login behind the page’s name', at('/HelpCenter?sid=X'), 'FAQ'],
  ['somebody’s login under her own number', at('/FriendList', { sid: 'X', userId: ANNA }), 'Mine Friends'],
  ['an old message for Ben', message('/report', { sid: 'X', userId: BEN }), 'Yesterday'],
]
const afterLogOut = (login: object): Opening[] => [
  ['an old message', message('/report', login), 'Sign Up'],
  ['a friend’s old question', message('/FriendRequest', login), 'Sign Up'],
  ['her own number', at(`/report?userId=${ANNA}`), 'Sign Up'],
  ['a page of the app', at('/personInfo'), 'Sign Up'],
]

async function changesNothing(phone: PhoneInHand, openings: Opening[]) {
  const before = await belongings(phone)
  for (const [how, opens, shows] of openings) {
    await phone.restart(opens)
    await says(phone, shows)
    await phone.pass(60_000)
    expect(await belongings(phone), how).toEqual(before)
  }
}

async function logOut(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await row(phone, 'Account').tap()
  await tap(phone, 'Log Out')
  await phone.screen.getByRole('dialog').getByRole('button', { name: 'Log Out' }).tap()
  await says(phone, 'Sign Up')
}

for (const system of ['Android', 'IOS'] as const) {
  test.describe(`on ${system}`, () => {
    test.use({ user: 'anna@example.com', model: { system } })
    test.slow()
    test.beforeEach(({ phone }) => expect(tab(phone, 'Home')).toBeVisible())

    test('whatever opens the app changes nothing for its user', ({ phone }) => changesNothing(phone, whileSignedIn))

    test('nothing lets somebody in who has logged out', async ({ phone }) => {
      const login = await phone.world(({ phone }) => phone.alias)
      await logOut(phone)
      await changesNothing(phone, afterLogOut(login))
    })
  })
}
