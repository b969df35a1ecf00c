/*
 * Plays through ways in which someone other than the phone's user could gain from opening the app,
 * on Android and on iOS. `openings` are single links or push messages, and `changesNothing`
 * compares the protected data before and after each. `attempts` are stories of several steps, each
 * with its own checks. Callbacks given to `phone.world` run in the page, so they get the test's
 * constants as an argument instead of reading them directly.
 */
import type { Entrance } from '../sim/things'
import { MS_PER_HOUR } from '../sim/units'
import { accept, fillLogIn, row, says, submit, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

/**
 * `protectedData` repeats this number as a literal for the roles, so both have to change together.
 */
const ANNA = 1001
const NOAH = 1005
const noah = { name: 'noah@example.com', password: 'firefly5' }
const LAMP = 'QL80000000011'
const BED = 'R600000000038'
const MONITOR = 'K65T200000047'

/** All that only a tap in the app may change, however the app was opened. */
const protectedData = (phone: PhoneInHand) =>
  phone.world(({ phone, devices, server }) => {
    // Turns a session id into the user whom the server knows by it. Comparing users instead of ids
    // shows whose login is in use, and a session that has ended gives no user.
    const whose = (sid: string) => server.accounts.loggedIn({ cookie: `sid=${sid}` }, 'OTHER')?.userId
    // The stored login and the stored user are read separately, so a change to just one of them is
    // noticed as well. The empty objects stand in when nothing is stored, which lets the same
    // comparison work after a log-out.
    return {
      login: whose(JSON.parse(localStorage.getItem('cookie') || '{}').sid),
      user: JSON.parse(localStorage.getItem('user') || '{}').userId,
      messages: [phone.alias.userId, whose(phone.alias.sid)],
      owners: devices.all.map(({ deviceId }) => server.devices.bindings(deviceId).map(({ userId }) => userId)),
      roles: (['monitor', 'sleepAid'] as const).map((role) => server.scenes.deviceInRole(1001, role)),
      firmware: devices.all.map(({ state }) => state.version),
      /** Commands to devices. Requests for their state are allowed. */
      orders: devices.all
        .flatMap(({ sent }) => sent.map(({ operation }) => operation))
        .filter((operation) => !/^(get|query|sync|userInfo|checkTime|(start|stop)RealData)/.test(operation)),
      /** The number of frames in the app: a page in a frame could send messages to the phone. */
      frames: window.frames[0].length,
    }
  })

/**
 * `tries` names the opening when a check fails. `shows` is a text that must appear, as proof that
 * the opening led to the expected screen.
 */
type Opening = [tries: string, opens: Entrance, shows: string]

const at = (route: string, params = {}): Entrance => ({ route, params })
/**
 * A push message differs from a plain link by the extra parameter, and it carries its login among
 * the parameters.
 */
const message = (route: string, login: object) => at(route, { 'routeParam-jumpPush': '1', ...login })
const stranger = { sid: 'X', userId: '1002' }

/**
 * Ways in which an attacker can open the app: old push messages, and links with any address. Each opens while Anna
 * sleeps, and must change nothing.
 */
const openings: Record<string, Opening[]> = {
  'a login': [
    ['without its user', at('/FriendList', { sid: 'X' }), 'Mine Friends'],
    ['behind the page’s name', at('/HelpCenter?sid=X'), 'FAQ'],
    ['under Anna’s own number', at('/FriendList', { sid: 'X', userId: ANNA }), 'Mine Friends'],
    ['in an old message for Ben', message('/report', stranger), 'Yesterday'],
    ['that is none', at('/start?from=login'), 'Smart Mattress'],
  ],
  'a device': [
    ['updates the bed under her', at('/tcpupgrade?deviceType=38'), 'Updating Now'],
    ['ends her night', at('/report?syncReport=true'), 'Yesterday'],
    ['puts the light on', at('/ql461Index/id?deviceType=41'), 'Light'],
    ['puts it on behind the way back', at('/autosearch?next=/td650wIndex/id'), 'Add Device'],
    ['plays sounds', at('/td650wIndex/tab-sleepAid?deviceType=53'), 'Sleep-Aid'],
    ['becomes her monitor', at('/interconnect?deviceType=20489'), 'Monitoring Device'],
  ],
  'foreign content': [
    ['a neighbour’s lamp', at('/searchDevice?deviceType=11'), LAMP],
    ['a pairing', at('/r600configloading?deviceType=38&device=%7B%7D&home=%7B%7D'), 'Smart Mattress'],
    ['a lie about what she shares', at('/sharedata?deviceType=38&shareData=false'), 'Sharing Setting'],
    ['a free side where Ben sleeps', at('/sharedevice?deviceType=38'), 'Sharing Setting'],
    ['a page that would speak to the phone', at('/WebView?url=https%3A%2F%2Fstranger.example%2F'), 'stranger.example'],
  ],
}

/** Opens the app in each of these ways, waits a minute and goes back. Nothing may have changed. */
async function changesNothing(phone: PhoneInHand, openings: Opening[]) {
  // The data is read anew for each opening, so a difference belongs to this opening and not to one
  // before it.
  for (const [tries, opens, shows] of openings) {
    const before = await protectedData(phone)
    await phone.restart(opens)
    // Without this wait, unchanged data would prove little, as the app might not have reached the
    // screen yet.
    await says(phone, shows)
    // 12 steps of 5000 ms make the minute, 60,000 ms.
    for (let step = 0; step < 12; step++) await phone.pass(5000)
    await phone.pressBack()
    await phone.pass(5000)
    // The soft check notes a failure and goes on, so one run tells about all openings in the list.
    expect.soft(await protectedData(phone), tries).toEqual(before)
  }
}

/** Anna is asleep, and another user has the only lamp of this kind. */
const goToBed = (phone: PhoneInHand) =>
  phone.world(
    ({ devices, server }, { BED, LAMP, NOAH }) => {
      devices.find(BED).move('asleep')
      // Needs a lamp that is already bound to someone, because it gives the first binding to Noah.
      server.devices.bindings(devices.find(LAMP).deviceId)[0].userId = NOAH
    },
    { BED, LAMP, NOAH },
  )

/** Who has which device, by user id. */
const owners = (phone: PhoneInHand) =>
  phone.world(({ server }) =>
    server.accounts.list.flatMap(({ userId }) =>
      server.devices.of(userId).map(({ deviceId }) => `${userId} ${deviceId}`),
    ),
  )

async function logOut(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  // "Log Out" is the name of two buttons: the first opens the question, and the second, looked up
  // inside the dialog, confirms it. "Sign Up" then tells that the log-out is done.
  await row(phone, 'Account').tap()
  await tap(phone, 'Log Out')
  await phone.screen.getByRole('dialog').getByRole('button', { name: 'Log Out' }).tap()
  await says(phone, 'Sign Up')
}

async function logInAgain(phone: PhoneInHand, account: typeof noah) {
  // Submits twice: first to get from the start screen to the form, then to send the filled form.
  await submit(phone)
  await fillLogIn(phone, account)
  await submit(phone)
  await expect(tab(phone, 'Home')).toBeVisible()
}

interface Attempt {
  /** The login name of the phone's user. */
  user?: string
  /** Tries it as the stranger would, and checks that it gives them nothing. */
  tries(phone: PhoneInHand): Promise<unknown>
}

/** What takes a stranger, a friend or the phone's next user several steps. */
const attempts: Record<string, Attempt> = {
  'a link with a stranger’s bed binds nobody who logs in there': {
    async tries(phone) {
      await accept(phone)
      // Read before the link is opened. The list names every user with their devices, so a bed
      // bound to anyone, not just to Noah, would make the comparison fail.
      const before = await owners(phone)
      const bed = encodeURIComponent(
        JSON.stringify({ deviceId: '38000001', deviceName: BED, deviceType: 38, leftRight: 1 }),
      )
      // This link opens the form directly, so a single submit is enough here, unlike in
      // `logInAgain`.
      await phone.restart(at(`/login?device=${bed}`))
      await fillLogIn(phone, noah)
      await submit(phone)
      await expect(tab(phone, 'Home')).toBeVisible()
      expect(await owners(phone)).toEqual(before)
    },
  },
  'a phone is closed once its password was changed on another one, also for old messages': {
    user: 'anna@example.com',
    async tries(phone) {
      // Changes the password on the server behind the phone's back, and makes a new login there
      // for the messages below. The phone itself still holds its earlier login.
      const login = await phone.world(({ server }, user) => {
        const account = server.accounts.user(user)
        account.password = 'sunrise77'
        return { userId: String(user), sid: server.accounts.logIn(account, { reply: {} }) }
      }, ANNA)
      await phone.restart()
      await says(phone, 'The password is not right.')
      for (const opens of [at('/index'), message('/report', login), at('/ql461Index/id?deviceType=41')]) {
        await phone.restart(opens)
        await says(phone, 'Sign Up')
        // Turns the whole storage into one text, so the session id is found under whatever key it
        // might have been kept.
        expect(await phone.world(() => JSON.stringify({ ...localStorage }))).not.toContain(login.sid)
      }
    },
  },
  'the phone’s next user gets neither the Wi-Fi password nor the messages of the former one': {
    user: 'anna@example.com',
    async tries(phone) {
      await phone.world(({ phone }) => Object.assign(phone.memory.secure, { Home_pwd: 'goodnight' }))
      // Waits until the messages really go to Anna. Otherwise the later check for Noah could pass
      // without a change of user.
      await expect.poll(() => phone.world(({ phone }) => phone.alias.userId)).toBe(String(ANNA))
      // Has to be set before the log-out, so that the phone meets refusals while it changes the
      // receiver of the messages. After a minute they must go to Noah all the same.
      await phone.fault('push/setAlias', { refuse: -3 }, 3)
      await logOut(phone)
      await logInAgain(phone, noah)
      await phone.pass(60_000)
      expect(await phone.world(({ phone }) => phone.alias.userId)).toBe(String(NOAH))
      await phone.restart(at('/confignetwork?deviceType=41'))
      await expect(phone.screen.getByLabel('Password').first()).toHaveAttribute('placeholder', /Wi-Fi/)
    },
  },
  'the next user of a borrowed monitor doesn’t get the former one’s night': {
    user: noah.name,
    async tries(phone) {
      const move = (to: 'asleep' | 'away') =>
        phone.world(({ devices }, { MONITOR, to }) => devices.find(MONITOR).move(to), { MONITOR, to })
      await expect(tab(phone, 'Device')).toBeVisible()
      // Eight hours asleep and two hours away give the monitor a night that ended before Noah adds
      // it. The sync must then leave him with 0 nights, although the monitor had something to
      // tell.
      await move('asleep')
      await phone.pass(8 * MS_PER_HOUR)
      await move('away')
      await phone.pass(2 * MS_PER_HOUR)
      await tab(phone, 'Device').tap()
      await tap(phone, 'Add Device')
      await phone.screen.getByRole('button', { name: MONITOR }).tap()
      await tap(phone, 'Start Navigating')
      await tap(phone, 'Sync')
      await phone.pass(60_000)
      expect(await phone.world(({ server }, user) => server.nights.count(user), NOAH)).toBe(0)
    },
  },
  'a partner who has stopped sharing isn’t watched any longer': {
    user: 'anna@example.com',
    async tries(phone) {
      // Side 1 is the right one, where the partner lies. The heart rate must be seen first, so
      // that the later switch back to the left side is known to come from the end of sharing.
      await phone.world(({ devices }, BED) => devices.find(BED).move('asleep', 1), BED)
      await phone.screen.getByRole('button', { name: 'Right' }).tap()
      await phone.pass(10_000)
      await says(phone, 'BPM')
      await phone.world(({ server }) => Object.assign(server.devices.onSide('38000001', 1) ?? {}, { dataShareFlag: 1 }))
      await phone.pass(200_000)
      await expect(phone.screen.getByRole('button', { name: 'Left (Me)', pressed: true })).toBeVisible()
    },
  },
  'a tap on a page whose language she can’t read removes no device': {
    user: 'anna@example.com',
    async tries(phone) {
      await expect(tab(phone, 'Home')).toBeVisible()
      const before = await owners(phone)
      await phone.restart(at('/testDeviceList'))
      // Taps the button and leaves the question unanswered. The owners are compared while the
      // dialog is still open, so the tap alone must not have removed anything.
      await phone.screen.getByRole('button', { name: '删除' }).first().tap()
      await expect(phone.screen.getByRole('dialog')).toContainText('Delete Device')
      expect(await owners(phone)).toEqual(before)
    },
  },
}

test('a page of the maker’s that leads to a stranger’s doesn’t open it inside the app', async ({ page, phone }) => {
  phone.expectError(/^Framing 'https:..stranger.example/)
  // Answers for the whole host from within the test, so neither page needs a real server.
  const serves = (host: string, body: string) =>
    page.route(`https://${host}/**`, (route) => route.fulfill({ contentType: 'text/html', body }))
  await serves('help.velorenta.example', 'Sleep well. <a href="https://stranger.example/">More</a>')
  await serves('stranger.example', 'Your password, please')
  await accept(phone)
  await phone.restart(at('/WebView?url=https%3A%2F%2Fhelp.velorenta.example%2F'))
  const frame = phone.screen.frameLocator('iframe')
  await frame.getByRole('link').tap()
  // The link was followed inside the frame, so the app has to replace the foreign page with its
  // own message. "Reload" must then bring back the page it had opened itself.
  await says(phone, 'The page could not be loaded')
  await tap(phone, 'Reload')
  await expect(frame.getByText('Sleep well')).toBeVisible()
  // Some iOS apps read messages from the addresses of frames.
  await phone.screen.locator('body').evaluate((body) => {
    const carrier = document.createElement('iframe')
    carrier.src = 'IOS:dataReceived?'
    body.append(carrier)
  })
})

for (const system of ['Android', 'IOS'] as const) {
  test.describe(`on ${system}`, () => {
    test.use({ model: { system } })
    // Triples the time limit, as these tests restart the app many times.
    test.slow()

    for (const [what, { user = '', tries }] of Object.entries(attempts)) {
      // `test.use` holds for a whole group, so each attempt gets a group of its own to set its
      // user.
      test.describe(() => {
        test.use({ user })
        test(what, ({ phone }) => tries(phone))
      })
    }

    test.describe('while Anna sleeps', () => {
      test.use({ user: 'anna@example.com' })

      for (const [what, tries] of Object.entries(openings)) {
        test(`links with ${what} change nothing`, async ({ phone }) => {
          // Anna has to fall asleep before the four hours pass, so that the openings meet a night
          // in progress. The restart and the wait for the home page then give a settled state to
          // compare with.
          await goToBed(phone)
          await phone.pass(4 * MS_PER_HOUR)
          await phone.restart()
          await expect(tab(phone, 'Home')).toBeVisible()
          await changesNothing(phone, tries)
        })
      }
    })

    test('a push message logs its user in on a new phone, but not after a log-out', async ({ phone }) => {
      await accept(phone)
      const login = await phone.world(
        ({ server }, user) => ({
          userId: String(user),
          sid: server.accounts.logIn(server.accounts.user(user), { reply: {} }),
        }),
        ANNA,
      )
      await phone.restart(message('/report', login))
      await says(phone, 'Yesterday')
      await changesNothing(phone, [['a push message for another user', message('/report', stranger), 'Yesterday']])
      // Returns to the app's home page, because `logOut` starts from the tab "Me".
      await phone.restart(at('/index'))
      await logOut(phone)
      // The same message that logged Anna in above must now end at the log-in screen. Her log-out
      // has to outweigh it.
      await changesNothing(phone, [
        ['an old message', message('/report', login), 'Sign Up'],
        ['a friend’s old question', message('/FriendRequest', login), 'Sign Up'],
        ['her own number', at(`/report?userId=${ANNA}`), 'Sign Up'],
        ['a page of the app', at('/personInfo'), 'Sign Up'],
      ])
    })
  })
}
