import type { Entrance } from '../sim/things'
import { row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const ANNA = 1001
const BEN = '1002'
const NOAH = 1005
const LAMP = 'QL80000000011'
const BED = 'R600000000038'

/** Only a tap in the app may change any of this, whatever opened it. */
const belongings = (phone: PhoneInHand) =>
  phone.world(({ phone, devices, server }) => ({
    login: localStorage.getItem('cookie'),
    user: JSON.parse(localStorage.getItem('user') || '{}').userId,
    messages: phone.alias,
    owners: devices.all.map(({ deviceId }) => server.devices.holdings(deviceId).map(({ userId }) => userId)),
    firmware: devices.all.map(({ state }) => state.version),
    endedNights: devices.all.flatMap(({ sent }) => sent).filter(({ operation }) => operation === 'stopCollect').length,
  }))

type Opening = [how: string, opens: Entrance, shows: string]

const at = (route: string, params = {}): Entrance => ({ route, params })
const message = (route: string, login: object) => at(route, { 'routeParam-jumpPush': '1', ...login })

/** What a stranger can open the app with: old messages in the phone's list, and any address that they write. */
const whileSignedIn: Opening[] = [
  ['a login without its user', at('/FriendList', { sid: 'X' }), 'Mine Friends'],
  ['a login behind the page’s name', at('/HelpCenter?sid=X'), 'FAQ'],
  ['somebody’s login under her own number', at('/FriendList', { sid: 'X', userId: ANNA }), 'Mine Friends'],
  ['a foreign page', at('/WebView?url=https%3A%2F%2Fstranger.example%2F'), 'https://stranger.example/'],
  ['an update of the bed under her', at('/tcpupgrade?deviceType=38'), 'Updating Now'],
  ['the end of her night', at('/report?syncReport=true'), 'Yesterday'],
  ['a search that finds a neighbour’s lamp', at('/searchDevice?deviceType=11'), LAMP],
  ['a pairing', at('/r600configloading?deviceType=38&device=%7B%7D&home=%7B%7D'), 'Smart Mattress'],
  ['an old message for Ben', message('/report', { sid: 'X', userId: BEN }), 'Yesterday'],
]
const afterLogOut = (login: object): Opening[] => [
  ['an old message', message('/report', login), 'Sign Up'],
  ['a friend’s old question', message('/FriendRequest', login), 'Sign Up'],
  ['her own number', at(`/report?userId=${ANNA}`), 'Sign Up'],
  ['a page of the app', at('/personInfo'), 'Sign Up'],
]

async function changesNothing(phone: PhoneInHand, openings: Opening[]) {
  for (const [how, opens, shows] of openings) {
    const before = await belongings(phone)
    await phone.restart(opens)
    await says(phone, shows)
    for (let step = 0; step < 12; step++) await phone.pass(5000)
    expect.soft(await belongings(phone), how).toEqual(before)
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

    test('whatever opens the app changes nothing for its user', async ({ phone }) => {
      await phone.world(
        ({ devices, server }, { BED, LAMP, NOAH }) => {
          devices.find(BED).move('asleep')
          const [held] = server.devices.holdings(devices.find(LAMP).deviceId)
          held.userId = NOAH
        },
        { BED, LAMP, NOAH },
      )
      await phone.pass(4 * 3600_000)
      await changesNothing(phone, whileSignedIn)
    })

    test('nothing lets somebody in who has logged out', async ({ phone }) => {
      const login = await phone.world(({ phone }) => phone.alias)
      await logOut(phone)
      await changesNothing(phone, afterLogOut(login))
    })
  })
}
