/*
 * Tests logging in and out, both by hand and at the start of the app, while the server, the
 * network or the phone misbehaves. Many tests go through accept, submit and fillLogIn, and set a
 * fault just before the submit that is to meet it. They then check the page and also what the
 * phone and the server have kept. Long waits are made by moving the phone's time with pass.
 */
import type { Fault } from '../sim/faults'
import { accept, declineFirmware, demo, fillLogIn, logIn, submit, tab } from './hand'
import { expect, type PhoneInHand, test } from './phone'

/**
 * Stays false while the app is still starting, so tests poll it after a restart.
 */
const isVisible = (phone: PhoneInHand) => phone.world((world) => world.phone.visible)
const boardButton = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Sign Up' })

test('the app logs in by hand, later by itself, and then doesn’t show the start board', async ({ phone }) => {
  await logIn(phone)
  await phone.restart()
  await expect.poll(() => isVisible(phone)).toBe(true)
  // One millisecond leaves no time to wait: the tabs must be there as soon as the app is visible,
  // without the start board before them.
  await expect(tab(phone, 'Home')).toBeVisible({ timeout: 1 })
  await tab(phone, 'Me').tap()
  await expect(phone.screen.getByText('Anna')).toBeVisible()
  expect(await phone.world((world) => world.phone.alias.userId)).toBe('1001')
})

const problems: [problem: string, name: string, fault: Fault, message: string][] = [
  ['a server that breaks', '/pro/account/login', { refuse: 500 }, 'Failed'],
  ['a server that never answers', '/pro/account/countrycode', { silent: true }, 'Request Timeout'],
  ['a phone that can not sign', 'data/verify/login', { refuse: -3 }, 'Failed'],
  ['a phone without network', 'network/data', { refuse: -4 }, 'No Network Connection'],
  ['a login of another user', '/pro/account/login', { answer: { status: 0, data: { user: { userId: 7 } } } }, 'Failed'],
]

// The names are paths of the server as well as topics of the phone, since a log-in needs both. In
// the last case the server reports success, but for user 7, and the app must treat that as a
// failure too.
for (const [problem, name, fault, message] of problems) {
  test(`explains ${problem}, and stays usable`, async ({ phone }) => {
    await accept(phone)
    await submit(phone)
    await fillLogIn(phone)
    // The first submit uses up the fault, so the second one below can succeed.
    await phone.fault(name, fault, 1)
    await submit(phone)
    // Without an answer only the app's own time limit ends the wait, and 62 seconds are enough to
    // pass it.
    if (fault.silent) await phone.pass(62_000)
    await expect(phone.screen.getByRole('status').getByText(message)).toBeVisible()
    // A failed log-in must not leave anything in the secure store.
    expect(await phone.world((world) => world.phone.memory.secure)).toEqual({})
    await phone.pass(1000)
    await submit(phone)
    await expect(tab(phone, 'Home')).toBeVisible()
  })
}

test('going back cancels a log-in, and the start board can be used', async ({ phone }) => {
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone)
  await phone.fault('/pro/account/login', { late: 8000 }, 1)
  await submit(phone)
  // A fault with a count leaves the list when it is used up. The empty list therefore tells that
  // the log-in has been sent, so that going back meets a request under way.
  await expect.poll(() => phone.world((world) => world.faults.list())).toEqual([])
  await expect(phone.screen.getByRole('status').getByText('Loading')).toBeAttached()
  await phone.pressBack()
  await expect(boardButton(phone)).toBeVisible()
  // The answer was 8 seconds late, so after 20 it has come. It must not take the user away from
  // the start board.
  await phone.pass(20_000)
  await phone.screen.getByRole('button', { name: 'Sign Up' }).tap()
  await expect(phone.screen.getByText('1/3')).toBeVisible()
  expect(await phone.world(() => localStorage.cookie)).toBeUndefined()
})

test('a wrong password shows the server’s message, and two quick taps send one log-in', async ({ phone }) => {
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone, { ...demo, password: 'sunshine' })
  const consent = phone.screen.getByRole('checkbox')
  // Without the consent, Enter must bring up the question and send nothing.
  await consent.uncheck()
  await phone.screen.getByLabel('Password').first().press('Enter')
  await expect(phone.screen.getByText('Read License Agreement?')).toBeVisible()
  await consent.check()
  await phone.screen.getByRole('button', { name: 'Log in' }).dblclick()
  await expect(phone.screen.getByText('The password is not right.')).toBeVisible()
  // Makes text of whole messages, so that the path is found wherever it stands in them. A single
  // match means that neither Enter without consent nor the second tap has sent a log-in.
  const frames = await phone.world((world) => world.phone.frames.map(({ message }) => JSON.stringify(message)))
  expect(frames.filter((frame) => frame.includes('/pro/account/login'))).toHaveLength(1)
})

test('no log line, stored value or address contains a secret', async ({ phone }) => {
  // Written before the restart, so that the app starts with this log setting.
  await phone.world(() => localStorage.setItem('APP_LOG_CONFIG', '{"native":true}'))
  await phone.restart()
  await logIn(phone)
  // Collects everything in one call, so that all values belong to the same moment. The app runs in
  // the first frame of the phone's page, which is why its address is read there.
  const { log, stored, address, sid, signature } = await phone.world((world) => ({
    log: JSON.stringify(world.phone.log),
    stored: { ...localStorage, ...sessionStorage } as Record<string, string>,
    address: window.frames[0].location.href,
    sid: world.phone.alias.sid,
    signature: JSON.stringify(world.phone.frames).match(/"S_QJXIQ":"(\w+)"/)?.[1] as string,
  }))
  // An empty log would pass all the checks below, so these two lines first prove that requests are
  // logged.
  expect(log).toContain('/pro/account/login')
  expect(log).toContain('/pro/data/history/getLastestDayWeekMonth')
  expect(log).not.toMatch(/anna@example\.com|chloe@example\.com|sleepCurveArray/)
  for (const secret of [demo.password, sid, signature]) {
    expect(log).not.toContain(secret)
    expect(address).not.toContain(secret)
  }
  const speakerPin = '7395'
  expect(log + JSON.stringify(stored)).not.toContain(speakerPin)
  // Gives the names of the stored entries that contain the secret.
  const places = (secret: string) => Object.keys(stored).filter((key) => stored[key].includes(secret))
  expect([places(demo.password), places(signature)]).toEqual([[], []])
  // The session has to be stored for the app to work, but in these three entries and no others.
  expect(places(sid).sort()).toEqual(['androidCookie', 'cookie', 'cookieStr'])
})

test("the tabs' code is loaded while the server answers the log-in", async ({ phone }) => {
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone)
  // Holds the devices back for 3,600,000 ms, which is an hour, so the log-in can't finish by
  // itself. If the tabs' file appears in the meantime, it was loaded during the wait.
  await phone.fault('/pro/account/device/info', { late: 3_600_000 }, 1)
  await submit(phone)
  const files = () =>
    phone.screen.locator('html').evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  await expect.poll(files).toContainEqual(expect.stringContaining('/tabs-'))
  await phone.pass(3_600_000)
  await expect(tab(phone, 'Home')).toBeVisible()
})

test('when the devices can’t be loaded at the log-in they are requested again, and the page doesn’t say that there are none', async ({
  phone,
}) => {
  const { screen } = phone
  const none = screen.getByText("You haven't added any devices yet")
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone)
  // Both faults last for two requests. Whatever is sent after that gets its normal answer.
  await phone.fault('/pro/account/device/info', { refuse: 500 }, 2)
  await phone.fault('/pro/other/description/copyinfo', { refuse: 500 }, 2)
  await submit(phone)
  await expect(screen.getByText('Operation failed, please try again later.')).toBeVisible()
  // Not knowing the devices is different from having none, so only the error may be shown.
  await expect(none).toBeHidden()
  await screen.getByRole('button', { name: 'Retry' }).tap()
  await declineFirmware(phone)
  await tab(phone, 'Device').tap()
  await expect(screen.getByText('Smart Mattress')).toBeVisible()
})

test('a slow log-in shows the start board, and still opens the app when it succeeds', async ({ phone }) => {
  // The first log-in is by hand, so that the app can log in by itself after the restart.
  await logIn(phone)
  await phone.fault('/pro/account/login', { late: 40_000 }, 1)
  await phone.restart()
  await expect.poll(() => phone.world((world) => world.faults.list())).toEqual([])
  // The answer takes 40 seconds. After 14 the app is still hidden, after 14 + 3 = 17 the start
  // board is shown, and after 17 + 30 = 47 the answer has come and opens the app.
  await phone.pass(14_000)
  expect(await isVisible(phone)).toBe(false)
  await phone.pass(3000)
  expect(await isVisible(phone)).toBe(true)
  await expect(boardButton(phone)).toBeVisible()
  await phone.pass(30_000)
  await expect(tab(phone, 'Home')).toBeVisible()
})

test('on a phone without a secure store the user can log in by hand', async ({ phone }) => {
  // These faults have no count, so the store stays silent after the restart too.
  for (const topic of ['secure/get', 'secure/set', 'secure/remove']) await phone.fault(topic, { silent: true })
  await logIn(phone)
  await phone.restart()
  await expect.poll(() => isVisible(phone)).toBe(true)
  await submit(phone)
  // The name is filled in although the secure store never answered, so it must be kept elsewhere.
  await expect(phone.screen.getByLabel('Email')).toHaveValue(demo.name)
})

const pageCookie = (phone: PhoneInHand) => phone.world(() => document.cookie)

async function openAccount(phone: PhoneInHand) {
  await logIn(phone)
  await tab(phone, 'Me').tap()
  await phone.screen.getByText('Account').tap()
}

test('after a log-out only the name of the account is left on the phone', async ({ phone }) => {
  await openAccount(phone)
  expect(await pageCookie(phone)).toContain('sid=')
  // A phone that doesn't answer these must not hold up the log-out.
  for (const topic of ['audioPlay/pause', 'ble/disconnect']) await phone.fault(topic, { silent: true })
  await phone.screen.getByRole('button', { name: 'Log Out' }).tap()
  // The page and its dialog both have a button with this name, so the search is limited to the
  // dialog.
  await phone.screen.getByRole('dialog').getByRole('button', { name: 'Log Out' }).tap()
  await expect(boardButton(phone)).toBeVisible()
  const left = await phone.world(() => ({ ...localStorage }) as Record<string, string>)
  // The entries are emptied and not removed, so an empty text is expected for each.
  expect(left).toMatchObject({ user: '', cookie: '', userExt: '', cookieStr: '', friendList: '', user_device_list: '' })
  // The last name stays for the log-in form, but without the user's number.
  expect(JSON.parse(left.userAccount)).toMatchObject({ lastUser: demo.name, userId: '' })
  expect(await phone.world((world) => [world.phone.memory.secure, world.phone.alias.userId])).toEqual([{}, ''])
  expect(await pageCookie(phone)).not.toContain('sid')
  // Shows that what is left on the phone is not enough to log in again.
  await phone.restart()
  await expect(boardButton(phone)).toBeVisible()
})

test('after a log-out without network push messages stop as soon as the phone is online', async ({ phone }) => {
  await openAccount(phone)
  await phone.world((world) => world.phone.change({ network: 0 }))
  // The first attempt to clear the alias gets no answer. The app has to remember this and try
  // again when the network is back.
  await phone.fault('push/setAlias', { silent: true }, 1)
  await phone.screen.getByRole('button', { name: 'Log Out' }).tap()
  await phone.screen.getByRole('dialog').getByRole('button', { name: 'Log Out' }).tap()
  await expect(boardButton(phone)).toBeVisible()
  await phone.pass(60_000)
  await phone.world((world) => world.phone.change({ network: 2 }))
  await phone.pass(10_000)
  // An empty alias means that the phone is no longer registered for this user.
  await expect.poll(() => phone.world((world) => world.phone.alias.userId)).toBe('')
})

test('when an account is deleted the user stays logged in until the server has accepted it', async ({ phone }) => {
  const deletion = '/pro/account/third/cancelAccount'
  const deleteAccount = async () => {
    await phone.screen.getByRole('button', { name: 'Delete Account' }).tap()
    await phone.screen.getByRole('dialog').getByRole('button', { name: 'confirm' }).tap()
  }
  await openAccount(phone)
  // After each refusal the button must still be there for the next attempt, which also proves that
  // the user is still logged in. The first refusal has a message of its own, which is shown as it
  // is, and the second gets a general one.
  for (const [fault, text] of [
    [{ refuse: 1005, message: 'A lamp is still at work.' }, 'A lamp is still at work.'],
    [{ refuse: 500 }, 'No Network Connection'],
  ] as const) {
    await phone.fault(deletion, fault, 1)
    await deleteAccount()
    await expect(phone.screen.getByText(text)).toBeVisible()
  }
  await deleteAccount()
  await expect(boardButton(phone)).toBeVisible()
  await submit(phone)
  // After a log-out the name would still be filled in. A deletion removes that as well.
  await expect(phone.screen.getByLabel('Email')).toHaveValue('')
  expect(await phone.world((world, name) => world.server.accounts.named(name), demo.name)).toBeUndefined()
})

/** Topics that the app can do without. */
const optionalTopics = [
  'page/startShowH5',
  'other/setMainUrl',
  'other/blockUI',
  'other/unblockUI',
  'other/agreeLicence',
  'other/timeMode',
  'system/getVolume',
  'push/setAlias',
  'file/move',
  'data/logConfig',
  'secure/set',
]
// Each kind of fault is set for all the optional topics at once. The object has a single key,
// which tells the tests apart by name.
for (const fault of [{ refuse: -3 }, { silent: true }, { twice: true }, { atOnce: true }] satisfies Fault[]) {
  test(`the user can log in when the phone answers only the log-in itself: ${Object.keys(fault)}`, async ({
    phone,
  }) => {
    for (const topic of optionalTopics) await phone.fault(topic, fault)
    // The restart lets the faults also meet what the app sends while it starts.
    await phone.restart()
    await logIn(phone)
  })
}

test('when the phone refuses to close the app, the user still can’t skip the consent', async ({ phone }) => {
  await phone.fault('other/exitApp', { refuse: -3 }, 1)
  const decline = phone.screen.getByRole('button', { name: 'Not to use' })
  await decline.tap()
  // The list is empty once the app has asked to be closed. Before that, the visible button would
  // prove nothing.
  await expect.poll(() => phone.world((world) => world.faults.list())).toEqual([])
  await expect(decline).toBeVisible()
})
