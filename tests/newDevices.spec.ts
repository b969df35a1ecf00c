/*
 * Adds devices to an account that has none, in several ways: from the list of found devices with a
 * button press, with a Wi-Fi password, or chosen by hand. The tests walk through the pages as a
 * user does, while the simulated world supplies button presses, new devices, networks and passing
 * time. A message on the page usually tells that a step is reached before time is passed for it.
 * Where the page alone doesn't prove the result, the bindings on the server or the state of the
 * device are read too.
 */
import type { BluetoothMonitor } from '../sim/devices/monitors/bluetoothMonitor'
import { logInPartner, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const PILLOW = 'W35TH00000083'
const EITHER = 'W39T000000060'
const MONITOR = 'K65T200000047'

/** Noah has no devices yet. */
test.use({ user: 'noah@example.com' })
test.slow()

const found = ({ screen }: PhoneInHand, id: string) => screen.getByRole('button', { name: id })

async function search(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await tap(phone, 'Add Device')
}

const press = (phone: PhoneInHand, pillow: string) =>
  phone.world(({ devices }, name) => devices.find<BluetoothMonitor>(name).pressButton(), pillow)

/**
 * The types of Noah's bound devices as the server knows them, or an empty list if the account
 * isn't found. It doesn't wait, so call it after the page has shown the result or inside a poll.
 */
const owned = (phone: PhoneInHand) =>
  phone.world(({ server }) => {
    const noah = server.accounts.named('noah@example.com')
    return noah ? server.devices.of(noah.userId).map(({ deviceType }) => deviceType) : []
  })

test('a pillow is added with one tap and its button, and the home page offers its new firmware', async ({
  phone,
  page,
}) => {
  await search(phone)
  await found(phone, PILLOW).tap()
  await says(phone, /press the power button/)
  // The list is covered, so keys can't choose a device there.
  await found(phone, PILLOW).evaluate((button) => button.focus())
  await expect(found(phone, PILLOW)).not.toBeFocused()
  await press(phone, PILLOW)
  await phone.pass(2000)
  await tap(phone, 'Start Navigating')
  await page.setViewportSize({ width: 568, height: 320 })
  await expect(phone.screen.getByRole('button', { name: 'Updating Now' })).toBeInViewport({ ratio: 1 })
  await tap(phone, 'Updating Now')
  // On a busy machine the update may be over before the test looks.
  await says(phone, 'Firmware Update')
  await phone.pass(120_000)
  await tap(phone, 'confirm')
  await says(phone, 'Off pillow')
  await tab(phone, 'Device').tap()
  await says(phone, 'Health Pillow W318T')
})

test('a pillow whose button was not pressed isn’t added, and the next try succeeds', async ({ phone }) => {
  await search(phone)
  await found(phone, PILLOW).tap()
  await says(phone, /press the power button/)
  // Nobody presses the button in these 61 seconds, so the app has to give up and must leave
  // nothing bound.
  await phone.pass(61_000)
  await says(phone, 'Connection Failed')
  expect(await owned(phone)).toEqual([])
  await tap(phone, 'Reconnect now')
  await says(phone, /press the power button/)
  await press(phone, PILLOW)
  await phone.pass(2000)
  await says(phone, 'Device Added Successfully')
  expect(await owned(phone)).toEqual([20483])
})

test('a pillow can be added although the file for that can’t be read at first', async ({ phone, page }) => {
  phone.expectError(/Failed to (load|fetch)/)
  await search(phone)
  await found(phone, PILLOW).waitFor()
  // Set up before the tap that starts the adding. The first two matching requests are aborted and
  // later ones go through, so a failed request must not be the end of it.
  await page.route(/\/onboarding-.*js/, (route) => route.abort(), { times: 2 })
  await found(phone, PILLOW).tap()
  await says(phone, /press the power button/)
})

test('for a sensor with two uses the user chooses where it lies, and can then search for more devices', async ({
  phone,
}) => {
  await search(phone)
  await found(phone, EITHER).tap()
  await tap(phone, 'Mattress')
  await tap(phone, 'confirm')
  await says(phone, /press the power button/)
  await press(phone, EITHER)
  await phone.pass(2000)
  await tap(phone, 'Continue to Add a New Device')
  // The same sensor is chosen a second time and must not be bound twice: the list below still
  // holds one type.
  await found(phone, EITHER).tap()
  await tap(phone, 'confirm')
  expect(await owned(phone)).toEqual([20500])

  // The monitor is added without a button press. After “No” the home page must show the mattress
  // that was added before.
  await found(phone, MONITOR).tap()
  await tap(phone, 'Start Navigating')
  await says(phone, /Use it to monitor your sleep/)
  await tap(phone, 'No')
  await says(phone, 'Smart Health Mattress')
})

test('the user reads what is switched off on the phone, and the search continues when it is on', async ({ phone }) => {
  await phone.world(({ phone }) => phone.change({ location: 0 }))
  await search(phone)
  await says(phone, 'Location service is not turned on')
  await tap(phone, 'Go to Turn ON')
  // Plays the user's way back from the phone's settings: location is on before the app comes to
  // the foreground, and the search must then go on.
  await phone.world(({ phone }) => {
    phone.change({ location: 3 })
    phone.foreground()
  })
  await found(phone, PILLOW).waitFor()
  await phone.world(({ phone }) => phone.change({ bluetooth: false }))
  await found(phone, PILLOW).waitFor()
  await phone.pressBack()
  await expect(tab(phone, 'Device')).toBeVisible()
  // Leaving the page must end the search in the kit too. The visible tab shows that the page is
  // left before this single read.
  expect(await phone.world(({ kit }) => kit.held().searches)).toBe(0)
})

const networkOf = (phone: PhoneInHand, name: string) =>
  phone.world(({ devices }, name) => devices.find(name).state.wifi.network, name)

/**
 * Returns once pairing has begun, so that the time a caller passes next counts for the pairing.
 */
async function giveNetwork(phone: PhoneInHand, password: string) {
  await phone.screen.getByRole('textbox', { name: 'Password' }).fill(password)
  await tap(phone, 'Continue')
  await says(phone, 'WLAN Pairing, Do Not Quit')
}

test('a mattress connects to the home Wi-Fi at the second try, and is bound to both of its users', async ({
  phone,
}) => {
  const bed = await phone.world(({ devices }) => devices.unpack('R600').state.deviceName)
  await search(phone)
  await found(phone, bed).tap()
  await says(phone, 'Home')
  await giveNetwork(phone, 'wrong password')
  await phone.pass(40_000)
  await says(phone, /could not get into “Home”/)
  await tap(phone, 'Retry')
  await giveNetwork(phone, 'goodnight')
  await phone.pass(25_000)
  await says(phone, 'Choose Your Mattress')
  expect(await networkOf(phone, bed)).toEqual({ ssid: 'Home', password: 'goodnight' })
  await tap(phone, 'Left')
  await tap(phone, 'Continue')
  await says(phone, /3~5 minutes/)
  await phone.pass(150_000)
  await tap(phone, 'Add user for the other side')
  await logInPartner(phone, { name: 'chloe@example.com', password: 'clairdelune4' })
  await says(phone, 'You have completed the adding process')
  // One mattress has two bindings, one per user, with 0 and 1 in `leftRight` and the same version.
  // The order of the rows counts in the comparison.
  const sleepers = await phone.world(
    ({ server, devices }, name) =>
      server.devices
        .bindings(devices.find(name).deviceId)
        .map(({ userId, device }) => [userId, device.leftRight, device.deviceVersion]),
    bed,
  )
  expect(sleepers).toEqual([
    [1005, 0, '1.53'],
    [1004, 1, '1.53'],
  ])
})

test('a lamp that was chosen by hand gets the home Wi-Fi through its own network', async ({ phone }) => {
  const network = await phone.world(({ devices }) => devices.unpack('QL461A').ownNetwork?.ssid ?? '')
  await search(phone)
  await tap(phone, 'Choose your device manually')
  await tap(phone, 'Wi-Fi lamp QL461A')
  await tap(phone, 'Continue')
  await says(phone, /white light flashes slowly/)
  await tap(phone, 'Continue')
  await phone.screen.getByRole('textbox', { name: 'Password' }).fill('goodnight')
  await tap(phone, 'Continue')
  await says(phone, /QL46 XXXX/)
  // The phone hasn't joined the lamp's network yet, so this step must fail. After `join` the same
  // button leads on to pairing.
  await tap(phone, 'Continue')
  await says(phone, /connection failed, please check/)
  await tap(phone, 'confirm')
  await phone.world(({ phone }, ssid) => phone.join(ssid), network)
  await tap(phone, 'Continue')
  await says(phone, 'WLAN Pairing, Do Not Quit')
  await phone.pass(30_000)
  await tap(phone, 'Start Navigating')
  await tab(phone, 'Device').tap()
  await says(phone, /Lamp/)
  expect(await owned(phone)).toEqual([41])
})

test('a clock that was chosen by hand is added without a tap, offers its firmware, and explains its speaker', async ({
  phone,
}) => {
  const clock = await phone.world(({ devices }) => {
    // The devices that exist so far are put out of reach before the clock is unpacked, so the loop
    // doesn't touch the clock.
    for (const device of devices.all) device.carry(false)
    return devices.unpack('TD650W').state.deviceName
  })
  await search(phone)
  await tap(phone, 'Choose your device manually')
  await tap(phone, 'Clock lamp TD650W')
  await tap(phone, 'Continue')
  await found(phone, clock).waitFor()
  await phone.pass(5000)
  await giveNetwork(phone, 'goodnight')
  // Each try passes five simulated seconds and then reads the server, so the polling itself moves
  // the time on until the clock is bound.
  await expect.poll(() => phone.pass(5000).then(() => owned(phone))).toEqual([53])
  const upgrade = phone.screen.getByText(/^Updating /)
  await expect.poll(() => phone.pass(5000).then(() => upgrade.isVisible())).toBe(true)
  await phone.pass(200_000)
  await tap(phone, 'Start Navigating')
  await says(phone, /“?TD650W Music XXXX/)
  await tap(phone, 'Connect to Bluetooth')
  await tab(phone, 'Device').tap()
  await tab(phone, 'Home').tap()
  // Waits until the home page is back, as the next check would also pass on a page that is still
  // empty.
  await says(phone, /^Clock Lamp/)
  await expect(phone.screen.getByText(/TD650W Music/)).toBeHidden()
})
