/*
 * Uses the app on a simulated phone as a person would, through sign-up, log-in, a forgotten
 * password and the adding of a partner to a mattress. `phone.world` runs a function inside the
 * simulation, where a test reads or changes what the screen doesn't show, such as accounts and
 * bindings. `phone.fault` lets the server refuse a path, and `phone.pass` moves the time on. The
 * last group starts with a user who is signed in, and most of its tests check that the partner's
 * login and data stay apart from that user's.
 */
import type { Locator, Page } from '@playwright/test'
import { accept, declineFirmware, demo, field, fillAccount, logInPartner, says, signUp, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const NEWCOMER = 'new@example.com'

/** Drags a ruler sideways. */
async function draw(page: Page, ruler: Locator, by: 'finger' | 'mouse', distance: number) {
  // The slider itself is for keys and screen readers. `hover` waits until the page has stopped moving.
  const drawn = ruler.locator('xpath=../canvas')
  await drawn.hover()
  // Measured only after `hover`, when the page has come to rest, since the coordinates below are
  // absolute.
  const box = (await drawn.boundingBox()) ?? { x: 0, y: 0, width: 0 }
  const [x, y] = [box.x + box.width / 2, box.y + 40]
  if (by === 'mouse') {
    // `hover` has left the pointer on the middle of the canvas, so the button goes down there and
    // the move needs only its end.
    await page.mouse.down()
    await page.mouse.move(x + distance, y, { steps: 5 })
    return page.mouse.up()
  }
  // Playwright's own touchscreen can only tap. A drag has to be sent through the DevTools
  // protocol, which ties this part to Chromium.
  const glass = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    glass.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', [{ x, y }])
  // The finger moves in four steps, for a distance of -95 to -23.75, -47.5, -71.25 and -95 from
  // its start.
  for (const part of [0.25, 0.5, 0.75, 1]) await touch('touchMove', [{ x: x + distance * part, y }])
  await touch('touchEnd', [])
}

test('a new user signs up, enters body data and reaches the home page', async ({ phone, page }) => {
  test.slow()
  await accept(phone)
  await tap(phone, 'Sign Up')
  await signUp(phone)
  await phone.screen.getByText('Female').tap()
  await tap(phone, 'Continue')

  const height = phone.screen.getByRole('slider', { name: 'Height' })
  const weight = phone.screen.getByRole('slider', { name: 'Weight' })
  await expect(height).toHaveValue('160')
  // A drag to the right lowers the value and one to the left raises it: weight goes from 50 to 47
  // here, and height from 160 to 162 below.
  await draw(page, weight, 'mouse', 130)
  await expect(weight).toHaveValue('47')
  await draw(page, height, 'finger', -95)
  await tap(phone, 'Done')

  await tap(phone, 'Skip')
  await expect(tab(phone, 'Home')).toBeVisible()
  // The name is handed over as an argument, because a function that runs inside the simulation
  // can't see the constants of this file.
  const account = await phone.world((world, name) => world.server.accounts.named(name), NEWCOMER)
  expect(account?.user).toMatchObject({ gender: 2, height: 162, weight: 47 })
  // The new login has to outlast a restart, and not only the visit in which the account was made.
  await phone.restart()
  await tab(phone, 'Me').tap()
  await says(phone, NEWCOMER)
})

test('the back key goes one screen back during the sign-up, and from the last screen into the app', async ({
  phone,
}) => {
  test.slow()
  await accept(phone)
  await tap(phone, 'Log in')
  await field(phone, 'Email').fill('anna@example.com')
  await phone.screen.getByLabel('Password').first().fill('moonlight')
  await tap(phone, 'Forgot Password?')
  await says(phone, 'Reset Password')
  // The log-in form lies under this page, and what was typed there has to be unchanged after the
  // return.
  await phone.pressBack()
  await expect(field(phone, 'Email')).toHaveValue('anna@example.com')
  await expect(phone.screen.getByLabel('Password').first()).toHaveValue('moonlight')
  await phone.pressBack()
  await tap(phone, 'Sign Up')
  await says(phone, '1/3')
  await phone.pressBack()
  await tap(phone, 'Sign Up')
  await signUp(phone)
  await phone.screen.getByText('Female').tap()
  await tap(phone, 'Continue')
  await says(phone, '3/3')
  await phone.pressBack()
  await expect(phone.screen.getByRole('radio', { name: 'Female' })).toBeChecked()
  await tap(phone, 'Continue')
  await tap(phone, 'Done')
  await says(phone, 'Welcome to Velorenta!')
  // Here the key doesn't lead back to the body data, as it did on 3/3, but on to the home page.
  await phone.pressBack()
  await expect(tab(phone, 'Home')).toBeVisible()
})

test('once the account exists, nothing leads back to its form', async ({ phone }) => {
  await accept(phone)
  await tap(phone, 'Sign Up')
  await signUp(phone)
  await says(phone, '2/3')
  // Step 3 has a way back to this step, but from here there is none to step 1: the arrow is
  // missing, and the phone's key goes into the app.
  await expect(phone.screen.getByRole('button', { name: 'Back' })).toHaveCount(0)
  await phone.pressBack()
  await expect(tab(phone, 'Home')).toBeVisible()
})

test('when the server refuses a sign-up, the user reads its reason', async ({ phone }) => {
  await accept(phone)
  await tap(phone, 'Sign Up')
  await field(phone, 'Email').fill('anna@example.com')
  await tap(phone, 'Send')
  await says(phone, 'There is an account with this name already.')
  // The 1 at the end limits the refusal to one request, so a later request for a code gets
  // through.
  await phone.fault('/pro/account/register/code', { refuse: 2009 }, 1)
  await tap(phone, 'Send')
  await says(phone, 'You asked for a code too often. Please try again later.')
  await fillAccount(phone, NEWCOMER, 'nightowl9')
  // Enter sends the form like the button. The question about the licence has to come before
  // anything else happens.
  await phone.screen.getByLabel('Password').first().press('Enter')
  await says(phone, 'Read License Agreement?')
  await phone.screen.getByRole('checkbox').check()
  const code = await field(phone, 'Verification Code').inputValue()
  // Any fixed wrong code could by chance be the right one, so there is a second one for the case
  // that the code is 1234.
  await field(phone, 'Verification Code').fill(code === '1234' ? '4321' : '1234')
  await tap(phone, 'Sign Up')
  await says(phone, 'The code is not right or too old.')
  await phone.pass(1000)
  await field(phone, 'Verification Code').fill(code)
  await phone.screen.getByLabel('Password').first().press('Enter')
  await says(phone, '2/3')
})

test('a user who forgot the password sets a new one and logs in', async ({ phone }) => {
  await accept(phone)
  await tap(phone, 'Log in')
  await tap(phone, 'Forgot Password?')
  await says(phone, 'Reset Password')
  await field(phone, 'Email').fill('nobody@example.com')
  await tap(phone, 'Send')
  await says(phone, 'Account Not Registered')
  await fillAccount(phone, 'anna@example.com', 'sunrise77')
  await tap(phone, 'confirm')
  await declineFirmware(phone)
  await tab(phone, 'Me').tap()
  await says(phone, 'Anna')
  await phone.restart()
  await expect(tab(phone, 'Home')).toBeVisible()
  expect(await phone.world((world) => world.server.accounts.named('anna@example.com')?.password)).toBe('sunrise77')
})

test('a new password stays valid when the first log-in with it fails', async ({ phone }) => {
  await accept(phone)
  await tap(phone, 'Log in')
  await tap(phone, 'Forgot Password?')
  await says(phone, 'Reset Password')
  await fillAccount(phone, 'chloe@example.com', 'sunrise77')
  // Only the log-in after the reset is refused, and only once. The new password has been set by
  // then.
  await phone.fault('/pro/account/login', { refuse: 500 }, 1)
  await tap(phone, 'confirm')
  // The user lands on the log-in form with the address filled in, and has to enter just the
  // password and the consent again.
  await says(phone, 'Forgot Password?')
  await expect(field(phone, 'Email')).toHaveValue('chloe@example.com')
  await phone.screen.getByLabel('Password').first().fill('sunrise77')
  await phone.screen.getByRole('checkbox').check()
  await tap(phone, 'Log in')
  await expect(tab(phone, 'Home')).toBeVisible()
})

test('after reading the terms the form is unchanged, and the time until the next code is right', async ({ phone }) => {
  await accept(phone)
  await tap(phone, 'Sign Up')
  await fillAccount(phone, NEWCOMER, 'nightowl9')
  await tap(phone, 'License Agreement')
  await expect.poll(() => phone.world((world) => world.phone.elsewhere.at(-1)?.url)).toContain('terms')
  // The time passes while the terms are open. A countdown that stood still meanwhile would show
  // far more than the 10 to 19 seconds expected below, and the 20 seconds after that have to bring
  // it to its end.
  await phone.pass(40_000)
  await phone.world((world) => world.phone.foreground())
  await expect(field(phone, 'Email')).toHaveValue(NEWCOMER)
  await expect(phone.screen.getByRole('button', { name: /^-1\dS$/ })).toBeDisabled()
  await phone.pass(20_000)
  await expect(phone.screen.getByRole('button', { name: 'Resend' })).toBeEnabled()
})

// Anna is user 1001 and keeps her side of mattress 38000001. Before each test the other side is
// freed and the page for adding a user is opened, so a test begins with the partner's log-in or
// sign-up.
test.describe('a partner on the free side of the mattress', () => {
  test.use({ user: 'anna@example.com' })

  /** All data of the phone's own user. */
  const ownUser = (phone: PhoneInHand) =>
    phone.world(({ phone, server }) => ({
      stored: { ...localStorage },
      secure: { ...phone.memory.secure },
      alias: { ...phone.alias },
      pageCookie: document.cookie,
      account: JSON.stringify(server.accounts.named('anna@example.com')),
    }))

  /** Ben unbinds his side of the bed, and Anna's home page offers it. */
  async function goToFreeSide(phone: PhoneInHand) {
    await phone.world(({ things }) => {
      const controls = things.flatMap((thing) => thing.controls)
      // `find` may return nothing, and only a button can be pressed, hence the check before
      // `press`.
      const leave = controls.find(({ name }) => name === 'Right sleeper unbinds it')
      if (leave?.kind === 'button') leave.press()
    })
    await tab(phone, 'Device').tap()
    await tab(phone, 'Home').tap()
    await tap(phone, 'Right')
    await tap(phone, 'Bind Other Side Now')
    await says(phone, 'Add new user')
    // Some tests compare requests and stored data from before and after, so nothing of this
    // preparation may still be open when they start.
    await expect.poll(() => phone.world((world) => world.phone.open.size)).toBe(0)
  }

  /** The requests so far: server, path and user. */
  const requests = (phone: PhoneInHand) =>
    phone.world(({ phone }) =>
      phone.frames
        .filter(({ out, message }) => out && message.topic === 'request/network/data')
        .map(({ message }) => message.data as { url: string; header: Record<string, string> })
        .map(({ url, header }) => {
          const { hostname, pathname } = new URL(url)
          // The group catches the last four digits of the sid, which are the user's number in the
          // lines expected below, for example 1003. So a line shows both the user that a request
          // names and the login that it carries.
          const login = /sid=\w*(\d{4})/.exec(header.Cookie)?.[1]
          // An empty S-userId leaves two spaces, as in "cn /pro/account/login  no login".
          return `${hostname.split('.')[0]} ${pathname} ${header['S-userId']} ${login ?? 'no login'}`
        }),
    )

  // Side 1 is the right one. The result is undefined as long as nobody is bound to it.
  const partnerSide = (phone: PhoneInHand) => phone.world(({ server }) => server.devices.onSide('38000001', 1))

  test.beforeEach(async ({ phone }) => {
    test.slow()
    await expect(tab(phone, 'Home')).toBeVisible()
    await goToFreeSide(phone)
  })

  test('from another country changes no data of the phone’s user', async ({ phone }) => {
    const before = await ownUser(phone)
    const earlier = await requests(phone)
    await logInPartner(phone, { name: 'mei@example.com', password: 'yueliang3' })
    await says(phone, 'You have completed the adding process')
    expect(await ownUser(phone)).toEqual(before)
    // The list of requests only grows, so cutting off the earlier ones leaves those of the adding.
    const asked = (await requests(phone)).slice(earlier.length)
    // The order counts, too. Mei's account is on another server than Anna's, and her requests go
    // there without a login at first and then as 1003. Those about Anna's own mattress still go to
    // `api` as 1001, in between and at the end.
    expect(asked).toEqual([
      'cn /pro/account/countrycode  no login',
      'cn /pro/account/login  no login',
      'api /pro/device/api/bind/info 1001 1001',
      'cn /pro/account/device/bind 1003 1003',
      'cn /pro/scene/update 1003 1003',
      'api /pro/account/device/wifi 1001 1001',
    ])
    expect(await partnerSide(phone)).toMatchObject({ userId: 1003 })

    await tap(phone, 'Start Navigating')
    await tab(phone, 'Me').tap()
    await says(phone, 'Anna')
    const own = (await requests(phone)).slice(earlier.length + asked.length)
    // Whatever doesn't go to Anna's server with her number and her login would be left in this
    // list.
    expect(own.filter((request) => !/^api .* 1001 1001$/.test(request))).toEqual([])
  })

  test('gets an account and a profile of its own', async ({ phone }) => {
    const before = await ownUser(phone)
    await signUp(phone)
    await phone.screen.getByText('Female').tap()
    await tap(phone, 'Continue')
    await expect(phone.screen.getByRole('slider', { name: 'Height' })).toHaveValue('160')
    // Goes from the body data back to the gender and forward again. The sliders aren't touched, so
    // their first values, 160 and 50, are what the account gets.
    await phone.pressBack()
    await tap(phone, 'Continue')
    await tap(phone, 'Done')
    await says(phone, 'You have completed the adding process')
    expect(await ownUser(phone)).toEqual(before)
    // If the account is missing, the empty object leaves `user` undefined, and the next check
    // fails instead of this line.
    const { userId, user } = (await phone.world(({ server }, name) => server.accounts.named(name), NEWCOMER)) ?? {}
    expect(user).toMatchObject({ gender: 2, height: 160, weight: 50 })
    expect(await partnerSide(phone)).toMatchObject({ userId })
  })

  test('does not become the user of the phone when the page is reloaded', async ({ phone }) => {
    // The app runs in the first frame of the window. Only that is loaded again, while the
    // simulated phone around it goes on.
    await phone.world(() => window.frames[0].location.reload())
    await expect(tab(phone, 'Home')).toBeVisible()
  })

  test('can try again when binding the mattress has failed', async ({ phone }) => {
    await phone.fault('/pro/account/device/bind', { refuse: 500 }, 1)
    await logInPartner(phone, { name: 'chloe@example.com', password: 'clairdelune4' })
    // The refusal was for one request, so the second try succeeds, and the partner doesn't have to
    // log in again.
    await tap(phone, 'Retry')
    await says(phone, 'You have completed the adding process')
    expect(await partnerSide(phone)).toMatchObject({ userId: 1004 })
  })

  test('gets no side of a mattress that was sold meanwhile', async ({ phone }) => {
    // Without a number the refusal lasts until `faults.clear()`. Until then the app can't find out
    // that the mattress has a new owner.
    await phone.fault('/pro/account/device/info', { refuse: 500 })
    await phone.world(({ phone, server }) => {
      phone.background()
      for (const side of server.devices.bindings('38000001')) server.devices.drop(side)
      const bed = { deviceId: '38000001', deviceName: 'R600000000038', deviceType: 38, deviceVersion: '1.50' }
      // The new owner takes side 0 only. Side 1 stays free on the server, so a side that is taken
      // isn't what stops the partner.
      server.devices.bind(1005, { ...bed, leftRight: 0 })
      phone.foreground()
    })
    await logInPartner(phone, { name: 'chloe@example.com', password: 'clairdelune4' })
    // As long as the question about the mattress is refused, nothing may be bound, and the user
    // can only try again. Once it is answered, the adding fails for good.
    await expect(phone.screen.getByRole('button', { name: 'Retry' })).toBeVisible()
    expect(await partnerSide(phone)).toBeUndefined()
    await phone.world(({ faults }) => faults.clear())
    await tap(phone, 'Retry')
    await says(phone, 'Adding failed')
    expect(await partnerSide(phone)).toBeUndefined()
  })

  test('cannot bind a second mattress of the same kind', async ({ phone }) => {
    await phone.world(({ server }) => {
      // The other mattress has its own deviceId but the same deviceType, 38, as the one that Ben
      // is to join.
      const bed = { deviceId: '38000002', deviceName: 'R600000000039', deviceType: 38, deviceVersion: '1.50' }
      server.devices.bind(1002, bed)
    })
    await logInPartner(phone, { name: 'ben@example.com', password: 'starlight2' })
    await expect(phone.screen.getByRole('dialog')).toContainText('already')
    await tap(phone, 'confirm')
    await expect(phone.screen.getByRole('dialog')).toBeHidden()
  })

  test('cannot be the user of the phone', async ({ phone }) => {
    const earlier = await requests(phone)
    await logInPartner(phone, demo)
    await says(phone, 'You cannot use the same account')
    // The app has to notice this by itself: not a single request may go out for the log-in.
    expect(await requests(phone)).toEqual(earlier)
  })
})
