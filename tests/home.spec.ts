/*
 * Tests the home page, which shows live data of the main sleep monitor. A test changes the
 * simulated world through phone.world, for example by moving a sleeper, pulling a plug or cutting
 * the network, then lets simulated time go by with phone.pass and reads the screen. Each test
 * starts after the heading of the mattress has appeared, so the page is known to be open before
 * anything changes. Side 0 of the bed is the left one, side 1 the right one.
 */
import { MS_PER_MINUTE } from '../sim/units'
import { back, row, tab } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const BED = 'R600000000038'

/** Anna sleeps on the left, Ben on the right. */
test.use({ user: 'anna@example.com' })

const showsMonitor = ({ screen }: PhoneInHand, name: string | RegExp) =>
  expect(screen.getByRole('heading', { name })).toBeVisible()

test.beforeEach(({ phone }) => showsMonitor(phone, 'Smart Mattress'))

type Place = 'awake' | 'asleep' | 'away'
/**
 * The function for the world gets its values in one object, as it takes a single argument besides
 * the world. Without a side it moves Anna, who lies on side 0.
 */
const move = (phone: PhoneInHand, to: Place, side = 0) =>
  phone.world(({ devices }, { bed, to, side }) => devices.find(bed).move(to, side), { bed: BED, to, side })

/**
 * Finds a figure by its unit, since the number itself changes.
 */
const rate = ({ screen }: PhoneInHand, unit: string) => screen.getByRole('definition').filter({ hasText: unit })
const heartRate = (phone: PhoneInHand) => rate(phone, 'BPM')
const leftBed = ({ screen }: PhoneInHand) => screen.getByText('Left Bed')
/**
 * Stricter than the helper of the same name in ./hand: the text must stand in exactly one place,
 * or Playwright reports an error.
 */
const says = ({ screen }: PhoneInHand, text: string) => expect(screen.getByText(text)).toBeVisible()

test('the page shows whether the user is in bed, the heart rate and the breath rate', async ({ phone }) => {
  await move(phone, 'away')
  await says(phone, 'Left Bed')
  await move(phone, 'asleep')
  // The dashes stand until the first measurement arrives, which takes some of the ten seconds
  // below.
  await expect(heartRate(phone)).toHaveText(/--/)
  await phone.pass(10_000)
  await expect(heartRate(phone)).toHaveText(/^\s*\d\d\s*BPM/)
  await expect(rate(phone, 'RPM')).toHaveText(/^\s*1\d\s*RPM/)
  await says(phone, '22 ℃')
  await move(phone, 'away')
  await says(phone, 'Left Bed')
})

test('a mattress without power is shown as offline with a link to help, and reconnects by itself', async ({
  phone,
}) => {
  // Either text shows that live data has arrived, whether or not somebody lies in the bed.
  await expect(heartRate(phone).or(leftBed(phone))).toBeVisible()
  await phone.world(({ devices }, bed) => devices.find(bed).pullPlug(), BED)
  await says(phone, 'Device Offline')
  await phone.screen.getByRole('button', { name: 'Find out Why' }).tap()
  // The help opens outside the app, and the world notes its address. The joined addresses form one
  // string, so a part of one is enough for a match.
  await expect
    .poll(() => phone.world((world) => world.phone.elsewhere.map(({ url }) => url).join()))
    .toContain('r600_connect_fail')
  await phone.world(({ phone }) => phone.foreground())
  await phone.world(({ devices }, bed) => devices.find(bed).plugIn(), BED)
  // Nobody taps anything here: the page has to find the mattress again within these fifteen
  // seconds.
  await phone.pass(15_000)
  await expect(phone.screen.getByText('Device Offline')).toBeHidden()
  await expect(heartRate(phone).or(leftBed(phone))).toBeVisible()
})

test('without network the page shows no data of the mattress, and afterwards all data again', async ({ phone }) => {
  await move(phone, 'asleep')
  await phone.pass(10_000)
  await expect(heartRate(phone)).toHaveText(/\d\d/)
  await phone.world((world) => world.phone.change({ network: 0 }))
  await says(phone, 'No Network Connection')
  await expect(heartRate(phone)).toBeHidden()
  // Delays only the next connection by three seconds, so that the text about connecting stays long
  // enough to be seen. It must be set before the network returns, because the app connects at
  // once.
  await phone.fault('socketClient.open', { late: 3000 }, 1)
  await phone.world((world) => world.phone.change({ network: 2 }))
  await says(phone, 'Smart Mattress Connecting…')
  await phone.pass(15_000)
  await expect(heartRate(phone)).toHaveText(/\d\d/)
})

test('the partner’s side can be seen as long as the partner shares it', async ({ phone }) => {
  const right = phone.screen.getByRole('button', { name: 'Right' })
  // The flag works the other way round than the name suggests: 1 hides the partner's data and 0
  // shows it. The binding at index 1 is the partner's.
  const share = (dataShareFlag: number) =>
    phone.world(
      ({ server }, flag) => Object.assign(server.devices.bindings('38000001')[1], { dataShareFlag: flag }),
      dataShareFlag,
    )
  // With Anna out of bed and Ben asleep, "Left Bed" can come only from her side and a heart rate
  // only from his.
  await move(phone, 'away', 0)
  await move(phone, 'asleep', 1)
  await says(phone, 'Left Bed')
  await right.tap()
  await phone.pass(10_000)
  await expect(heartRate(phone)).toHaveText(/\d\d/)

  await share(1)
  // Coming to the foreground makes the page notice the change. It then returns from the partner's
  // side to her own.
  await phone.world((world) => world.phone.foreground())
  await says(phone, 'The user on the other side of the mattress does not share data')
  await says(phone, 'Left Bed')
  await share(0)
  // This time the tap alone is enough to notice that the data is shared again.
  await right.tap()
  await expect(heartRate(phone)).toBeVisible()
  await phone.screen.getByRole('button', { name: 'Left' }).tap()
  await says(phone, 'Left Bed')
  await share(1)
  await right.tap()
  await says(phone, 'The user on the other side of the mattress does not share data')
  await says(phone, 'Left Bed')

  // Without the partner's binding the right side is free, so the page offers to bind somebody to
  // it.
  await phone.world(({ server }) => server.devices.drop(server.devices.bindings('38000001')[1]))
  await phone.restart()
  await right.tap()
  await phone.screen.getByRole('button', { name: 'Bind Other Side Now' }).tap()
  await expect(phone.screen.getByText('Add New User')).toBeVisible()
})

test('the page follows a user who has changed sides on another phone', async ({ phone }) => {
  await phone.world(({ server }) => {
    // Swaps the sides of both users: 0 becomes 1, and 1 becomes 0. Anna now has the right side.
    for (const { device } of server.devices.bindings('38000001')) device.leftRight = 1 - device.leftRight
  })
  await move(phone, 'away', 0)
  await move(phone, 'asleep', 1)
  // Leaving the tab and coming back makes the page read the sides again.
  await tab(phone, 'Device').tap()
  await tab(phone, 'Home').tap()
  await expect(phone.screen.getByRole('button', { name: 'Right (Me)', pressed: true })).toBeVisible()
  await phone.pass(10_000)
  await expect(heartRate(phone)).toHaveText(/\d\d/)
})

test('another monitor becomes the main one only when the server has accepted it', async ({ phone }) => {
  const { screen } = phone
  const main = screen.getByRole('switch', { name: 'Main Monitoring Device' })
  await tab(phone, 'Device').tap()
  await expect(screen.getByRole('button', { name: 'Smart Mattress' })).toContainText('Main Monitoring')
  await screen.getByRole('button', { name: /K650TVS.3/ }).tap()
  await row(phone, 'Main Monitoring Device').tap()
  // Only the first attempt is refused. The switch must then still be off, and the second tap
  // succeeds.
  await phone.fault('/pro/scene/update', { refuse: 1 }, 1)
  await main.tap()
  await says(phone, 'No Network Connection')
  await expect(main).not.toBeChecked()
  await main.tap()
  await expect(main).toBeChecked()
  // The main monitor can't be switched off here. It only loses its role when another one gets it.
  await expect(main).toBeDisabled()

  await back(phone)
  await back(phone)
  await expect(screen.getByRole('button', { name: /K650TVS.3/ })).toContainText('Main Monitoring')
  await tab(phone, 'Home').tap()
  await showsMonitor(phone, /K650TVS.3/)

  // During a night in the background she chooses the mattress again on her other phone.
  await phone.world(({ phone }) => phone.background())
  await phone.pass(12 * 60 * MS_PER_MINUTE)
  await phone.world(({ phone, server }) => {
    server.scenes.setRole(1001, 'monitor', { deviceId: '38000001', deviceType: 38 })
    phone.foreground()
  })
  await showsMonitor(phone, 'Smart Mattress')
})

test('a user who has not accepted the terms is asked once on the home page', async ({ phone }) => {
  const accept = phone.screen.getByRole('button', { name: 'Accept' })
  // Removes the note that the terms were accepted. The app is restarted so that it starts without
  // it.
  await phone.screen.locator('html').evaluate(() => localStorage.removeItem('agree_license'))
  await phone.restart()
  await accept.tap()
  await tab(phone, 'Device').tap()
  // The second visit of the tab shows that the question isn't asked again.
  await tab(phone, 'Home').tap()
  await expect(heartRate(phone).or(leftBed(phone))).toBeVisible()
  await expect(accept).toBeHidden()
})

test('after three hours of sleep the user can get a report', async ({ phone }) => {
  await move(phone, 'asleep')
  await tab(phone, 'Device').tap()
  // One minute more than the three hours that a report needs.
  await phone.pass(181 * MS_PER_MINUTE)
  await tab(phone, 'Home').tap()
  await phone.screen.getByRole('button', { name: 'View Report Now' }).tap()
  await expect(phone.screen.getByRole('button', { name: 'Day', exact: true })).toHaveAttribute('aria-current', 'page')
})

test('after twenty lost connections in a night the page still shows the heart rate', async ({ phone }) => {
  test.slow()
  await move(phone, 'asleep')
  await phone.pass(10_000)
  await expect(heartRate(phone)).toHaveText(/\d\d/)
  const held = () => phone.world((world) => world.kit.held())
  const before = await held()
  // Pauses of 14, 15 and so on up to 33 minutes, together 470 minutes or nearly eight hours.
  const minutes = Array.from({ length: 20 }, (_, drop) => drop + 14)
  for (const pause of minutes) {
    await phone.world(({ devices }, bed) => devices.server.closeNode(devices.find(bed)), BED)
    await phone.pass(pause * MS_PER_MINUTE)
  }
  // Puts her to sleep once more, so that a heart rate is certain whatever happened in those hours.
  await move(phone, 'asleep')
  await phone.pass(10_000)
  await expect(heartRate(phone)).toHaveText(/\d\d/)
  // Connections that were replaced must not leave anything behind.
  expect(await held()).toEqual(before)
  const commands = await phone.world(
    ({ devices }, bed) => devices.find(bed).sent.map(({ operation }) => operation),
    BED,
  )
  // One start when the page opened and one after each of the twenty lost connections.
  expect(commands.filter((name) => name === 'startRealData')).toHaveLength(21)
  expect(new Set(commands)).toEqual(new Set(['startRealData', 'getDeviceCollectStatus']))
})

test('an app that stayed open overnight shows last night in the morning', async ({ phone }) => {
  const night = phone.screen.getByRole('article').filter({ hasText: 'Daily Report' })
  await expect(night).toContainText('Yesterday')
  // Without a number the fault lasts for the whole test, so the app never hears that the mattress
  // has finished its upload.
  await phone.fault('r600TcpApi.registerHistoryUploadOverCallback', { silent: true })
  await move(phone, 'asleep')
  await phone.pass(11 * 60 * MS_PER_MINUTE)
  // Still the report of the evening before. Its day is no longer yesterday, so the page names the
  // date.
  await expect(night).toContainText('Nov,11')
  await phone.world(({ phone }) => phone.background())
  await phone.world(({ phone }) => phone.foreground())
  await expect(night).toContainText('Yesterday')
  await expect(night).toContainText('NEW')
})

test('after hours in the background the page shows no monitor that another phone has removed', async ({ phone }) => {
  await phone.world(({ phone }) => phone.background())
  await phone.world(({ server }) => server.devices.drop(server.devices.bindings('38000001')[0]))
  await phone.pass(2 * 60 * MS_PER_MINUTE)
  await phone.world(({ phone }) => phone.foreground())
  await showsMonitor(phone, /K650TVS.3/)
})

test('an app that was in the background overnight shows last night in the morning', async ({ phone }) => {
  // The hyphen picks the time from falling asleep to waking, such as 23:46-07:11.
  const night = phone.screen.getByRole('definition').filter({ hasText: '-' }).first()
  await expect(night).toHaveText(/^\d\d:\d\d-\d\d:\d\d$/)
  const lastNight = (await night.textContent()) ?? ''
  await phone.world(({ phone }) => phone.background())
  // The network is off for the whole night and returns before the app does, so the new night can
  // be loaded only in the morning.
  await phone.world(({ phone }) => phone.change({ network: 0 }))
  await phone.pass(12 * 60 * MS_PER_MINUTE)
  await phone.world(({ phone }) => phone.change({ network: 2 }))
  await phone.world(({ phone }) => phone.foreground())
  // Waits for a complete time first, because a placeholder would also differ from last night and
  // pass the next check.
  await expect(night).toHaveText(/^\d\d:\d\d-\d\d:\d\d$/)
  await expect(night).not.toHaveText(lastNight)
})

for (const [language, width] of [
  ['de', 375],
  ['es', 320],
] as const)
  test(`the figures of a night stand in one line on a phone of ${width} px, in "${language}"`, async ({
    phone,
    page,
  }) => {
    await page.setViewportSize({ width, height: 568 })
    await phone.open({ user: 'anna@example.com', language })
    const figures = phone.screen.getByRole('article').first().getByRole('definition')
    await expect(figures).toHaveText(['94', '7h25min', '23:46-07:11'])
    // A figure that breaks into two lines is taller than the others, and the set would then hold
    // two heights instead of one.
    const heights = await figures.evaluateAll((all) => all.map((figure) => figure.clientHeight))
    expect(new Set(heights).size).toBe(1)
  })
