/*
 * Plays the adding of devices on the app's real screens, against a simulated phone, server and set
 * of devices. Before each test `world` is replaced by a fresh one with a signed-in user, so the
 * helpers and tests share it but carry nothing over. A test usually puts one device in range,
 * opens a screen, taps its way through and compares the page's text with what the server or the
 * device itself holds. Time is simulated and moves on through `pass` and its relatives, so each
 * tap also says how long the app gets to respond.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { BluetoothMonitor } from '../../sim/devices/monitors/bluetoothMonitor'
import type { Kind } from '../../sim/models'
import type { World } from '../../sim/world'
import { openScreens, router } from '../../tests/app'
import { deviceOf } from '../../tests/nearby'
import { openWorld, pass, passHours, signIn, soon } from '../../tests/world'
import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { onboardingOf } from '../devices/onboarding/onboarding'
import { MS_PER_SECOND } from '../platform/time/units'
import { useRoot } from '../store/root'
import { go, prepare } from '../ui/navigation'

// Loads the screens of this folder in advance. The routes import them on demand, which would take
// real time that `pass` can't supply.
import.meta.glob('./*.vue', { eager: true })

/** Has no devices yet. */
const NOAH = 1005
const BIND = '/pro/account/device/bind'

let world: World

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  await signIn(world, NOAH)
  await openScreens()
})

const says = () => document.body.textContent ?? ''
/**
 * Clicks the first button whose whole trimmed text is `name`. If there is none, nothing happens
 * and only a later expectation fails. `soon` is a number of milliseconds here and hides the
 * imported function of that name.
 */
async function tap(name: string, soon = MS_PER_SECOND) {
  const buttons = [...document.querySelectorAll('button')]
  buttons.find(({ textContent }) => textContent?.trim() === name)?.click()
  await pass(soon)
}
async function tapDevice(soon: number) {
  // Takes the first device in the list, whichever it is. `search` therefore leaves a single one in
  // range.
  document.querySelector<HTMLElement>('li button')?.click()
  await pass(soon)
}

/** Searches while only one new device is in range. */
async function search(kind: Kind, screen = '/autosearch') {
  // The others are carried away before the new one is unpacked, as this loop would otherwise take
  // it out of range, too.
  for (const device of world.devices.all) device.carry(false)
  const device = world.devices.unpack(kind)
  // Load the code of the device now: in the test no real time passes.
  await Promise.all([onboardingOf(device.deviceType), loadFamilies([{ ...device.state, deviceVersion: '' }])])
  // The screen opens last, so that faults, switches and the device are in place when its search
  // begins. With a screen that doesn't search, such as `/start`, this only prepares the device.
  await router.push(screen)
  await pass(MS_PER_SECOND)
  return device
}

async function choose(kind: Kind) {
  const device = await search(kind)
  await tapDevice(2 * MS_PER_SECOND)
  return device
}

/**
 * The cast isn't checked, so only pass a device that has such a button.
 */
const press = (pillow: object) => (pillow as BluetoothMonitor).pressButton()

async function giveNetwork() {
  const password = document.querySelector<HTMLInputElement>('input[type=password]') as HTMLInputElement
  password.value = 'goodnight'
  // Setting `value` in code fires no event. Without this one the form wouldn't notice the
  // password.
  password.dispatchEvent(new Event('input'))
  await pass(100)
  await tap('Continue', 30 * MS_PER_SECOND)
}

/**
 * The four ways below each lead a different kind of device up to the request that the next test
 * lets fail. Here the button is pressed only after the tap, when the app is already waiting for
 * it.
 */
const byButton = async () => {
  press(await choose('W318T'))
  await pass(3 * MS_PER_SECOND)
}
const atOnce = () => choose('K650T2')
const overWifi = async () => {
  await choose('K650TVS3')
  await giveNetwork()
}
/**
 * A bed needs the network first and then a side; the second “Continue” confirms that side.
 */
const onOneSide = async () => {
  await choose('R600')
  await giveNetwork()
  await tap('Left')
  await tap('Continue')
}

const isCovered = () => Boolean(document.querySelector('.bind-loading, .loading'))

// Each row gives a name, the steps to take, the request that the server refuses, and the help
// expected when the refusal has no message. The bed in the third row fails earlier than the
// others, when the app asks who is bound to it.
test.each([
  ['a pillow whose button was pressed', byButton, BIND, 'No Network Connection'],
  ['a monitor that needs no button', atOnce, BIND, 'No Network Connection'],
  ['a bed that may be for two', () => choose('R600'), '/pro/account/device/deviceBindInfo', 'No Network Connection'],
  ['a monitor on Wi-Fi', overWifi, BIND, 'Wi-Fi Pairing Failed'],
  ['one side of a bed', onOneSide, BIND, 'No Network Connection'],
])('when the server refuses %s the user reads its reason, or else some help', async (_, bring, path, otherwise) => {
  // Notes what the app holds on the phone before the first try. The same must be held after each
  // round, so a connection or search left open by a failure is noticed.
  const before = world.kit.held()
  for (const message of ['It was reported stolen.', '']) {
    world.faults.set(path, { refuse: 7, message })
    await bring()
    // With a message from the server, exactly that must appear; otherwise the help from the row.
    expect(says()).toContain(message || otherwise)
    expect([isCovered(), world.server.devices.of(NOAH)]).toEqual([false, []])
    // Leaving for a screen that doesn't continue the set-up makes the app disconnect. The ten
    // seconds let it finish before the comparison, and the next round starts afresh.
    await router.replace('/start')
    await pass(10 * MS_PER_SECOND)
    expect(world.kit.held()).toEqual(before)
  }
})

test('a tap on a device asks for Bluetooth when that was switched off without a notice', async () => {
  await search('K650T2')
  // The switch is set directly, without `change`, so the app still believes that Bluetooth is on.
  // It has to read the state again at the tap.
  world.phone.switches.bluetooth = false
  await tapDevice(MS_PER_SECOND)
  expect([isCovered(), world.phone.switches.bluetooth]).toEqual([false, true])
  // Exactly one request to switch it on: neither none nor a repeated one.
  expect(world.faults.messages.get('ble/enable')?.times).toBe(1)
})

test.each(['K650T2', 'TD640B'] as const)('a %s that never answers isn’t awaited for ever', async (kind) => {
  await search(kind)
  const { k650t2BleApi, td640bBleApi } = world.kit.page
  // The replaced function does nothing, so no success or failure is ever reported. Both interfaces
  // are replaced because the two kinds in the table don't share one.
  for (const api of [k650t2BleApi, td640bBleApi]) vi.spyOn(api, 'connectDevice').mockReturnValue()
  await tapDevice(MS_PER_SECOND)
  world.phone.lock(true)
  await passHours(3)
  world.phone.foreground()
  // The hours in the locked phone may not have run the app's timers. After the return the attempt
  // must still end within these 12 seconds, uncover the page and leave the account empty.
  await pass(12 * MS_PER_SECOND)
  expect([isCovered(), world.server.devices.of(NOAH)]).toEqual([false, []])
  expect(says()).toMatch(/connection failed/i)
})

test('a monitor whose tap is hours old isn’t added, and the user doesn’t read that the network is missing', async () => {
  await search('K650T2')
  // 800 milliseconds are too short to finish, so the phone is locked in the middle of the attempt.
  await tapDevice(800)
  world.phone.lock()
  await passHours(3)
  world.phone.foreground()
  await pass(500)
  // The attempt has run out of time, which isn't the same as a missing network. The server must
  // not get the device hours after the tap.
  expect([says().includes('Request Timeout'), world.server.devices.of(NOAH)]).toEqual([true, []])
})

test('the question about location closes when it is switched on, and the search goes on', async () => {
  // Location is off before the screen opens, so the question appears instead of results. Later
  // `change` tells the app about the new value, and no tap is needed.
  world.phone.change({ location: 0 })
  const { deviceName } = (await search('K650T2')).state
  expect(document.querySelector('[role=dialog]')?.textContent).toContain('Location service is not turned on')
  world.phone.change({ location: 3 })
  await pass(4 * MS_PER_SECOND)
  expect(document.querySelector('[role=dialog]')).toBeNull()
  expect(says()).toContain(deviceName)
})

// Since API level 31 Android has a separate permission for Bluetooth scans, which can do without
// location. So the monitor is found on 34 but not on 30, while the lamp needs location even on 34.
test.each([
  ['K650T2', 34, true],
  ['K650T2', 30, false],
  // It may also have opened a network of its own.
  ['QL461E', 34, false],
] as const)(
  'with location off, a %s that was chosen by hand is found on API level %i: %s',
  async (kind, apiLevel, isFound) => {
    world.phone.change({ location: 0 })
    world.faults.set('system/requestApiLevel', { answer: { apiLevel } })
    const { deviceName, deviceType } = (await search(kind, '/license')).state
    // A `deviceType` in the address makes this a search for one kind, as after a choice by hand.
    await go('/searchDevice', { deviceType })
    await pass(4 * MS_PER_SECOND)
    const isAsked = Boolean(document.querySelector('[role=dialog]'))
    // Either the device is listed or the user is asked about location, never both and never
    // neither.
    expect([says().includes(deviceName), isAsked]).toEqual([isFound, !isFound])
  },
)

test('nothing covers the thanks for a new monitor, and the first tap on “Sync” is answered', async () => {
  // The account's data and the home page are loaded first, as they would be for a user who comes
  // from there. Otherwise the later steps would wait for them.
  await soon(commonCallWhenLogin())
  await prepare('/index/HomePage')
  await choose('K650T2')
  expect([says().includes('Device Added Successfully'), isCovered()]).toEqual([true, false])
  await tap('Start Navigating')
  // “Sync” may be disabled for a while, and a click on a disabled button is lost. If it never
  // became enabled, this loop would run until the test times out.
  while (document.querySelector('.sync:disabled')) await pass(100)
  await tap('Sync', 10 * MS_PER_SECOND)
  expect(says()).toContain('Sleep Less Than 10 Minutes')
})

test('after a device that was chosen by hand the next search finds all kinds', async () => {
  const sensor = await search('W319T', '/searchDevice?deviceType=60')
  await tapDevice(3 * MS_PER_SECOND)
  press(sensor)
  await pass(4 * MS_PER_SECOND)
  // This monitor is of another kind than the one in the address above. It shows up only if the
  // next search has dropped that limit.
  world.devices.unpack('K650T2')
  await tap('Continue to Add a New Device', 2 * MS_PER_SECOND)
  expect(says()).toContain('K65T200000147')
})

test.each([
  ['KM350', 'which has no guide, gets the success message', 'Device Added Successfully'],
  ['W318T', 'which has a guide, gets its new firmware at once', 'Firmware Update'],
] as const)('a %s that was chosen by hand, %s', async (kind, _, end) => {
  // Loads the update screen now, since one of the rows ends there.
  await prepare('/bledeviceupgrade')
  const pillow = await search(kind, `/searchDevice?deviceType=${deviceOf(kind).deviceType}`)
  await tapDevice(3 * MS_PER_SECOND)
  // About three seconds after the tap the countdown for the button must still be above 50. If no
  // timer is shown, the value is `NaN`, and the check fails as well.
  expect(Number(document.querySelector('[role=timer]')?.textContent)).toBeGreaterThan(50)
  press(pillow)
  await pass(4 * MS_PER_SECOND)
  expect(says()).toContain(end)
})

test.each(['W540A', 'K650T2', 'TULME2T', 'TD640B'] as const)(
  'the only %s in range is added without another tap, but not one that comes near hours later',
  async (kind) => {
    const { deviceType } = deviceOf(kind)
    // Asks the server and not the app, so a device counts only once it is really bound.
    const owned = () => world.server.devices.of(NOAH).map((device) => device.deviceName)
    const device = await search(kind)
    const { deviceName } = device.state
    // The search begins with nothing in range. The device returns only after three hours, when the
    // user no longer expects anything to be added by itself.
    device.carry(false)
    await go('/searchDevice', { deviceType })
    await pass(15 * MS_PER_SECOND)
    world.phone.lock()
    await passHours(3)
    device.carry(true)
    world.phone.foreground()
    await pass(20 * MS_PER_SECOND)
    // It is listed, so the search does work again, but it isn't bound without a tap.
    expect([says().includes(deviceName), owned()]).toEqual([true, []])

    // Going through another screen makes this a new visit. Now the only device in range is added
    // without a tap, which shows that the age of the visit made the difference.
    await go('/start')
    await go('/searchDevice', { deviceType })
    await pass(10 * MS_PER_SECOND)
    expect(owned()).toEqual([deviceName])
  },
)

test('a pillow that comes near hours later is added after a tap, also when its button is pressed late', async () => {
  const pillow = await search('W318T')
  pillow.carry(false)
  await go('/searchDevice', { deviceType: pillow.deviceType })
  await passHours(3)
  pillow.carry(true)
  world.phone.foreground()
  await pass(20 * MS_PER_SECOND)
  // No countdown means that the app hasn't started to add the pillow by itself.
  expect(document.querySelector('[role=timer]')).toBeNull()
  // The button is pressed 58 seconds after the tap. The wait has to count from the tap, not from
  // the opening of the screen hours ago.
  await tapDevice(58 * MS_PER_SECOND)
  press(pillow)
  await pass(5 * MS_PER_SECOND)
  expect(world.server.devices.of(NOAH)).toMatchObject([{ deviceName: pillow.state.deviceName }])
})

test('when the list of products can’t be loaded, the page says so once', async () => {
  world.faults.set('/pro/device/devicelist', { refuse: 500 })
  await router.push('/selectdevice')
  await pass(MS_PER_SECOND)
  // Only the general message may appear. The one about the network would be a second report of the
  // same failure.
  expect([says().includes('Operation failed'), says().includes('No Network Connection')]).toEqual([true, false])
})

test.each([
  ['K650TVS3', '/autosearch'],
  ['TD650W', '/selectdevice'],
] as const)('after adding a %s the next device is searched on %s', async (kind, screen) => {
  const { deviceType } = await choose(kind)
  // Otherwise the app would first offer a new firmware.
  world.faults.set('/pro/version/h5DevcieVersion/get', { answer: { status: 0, data: [] } })
  await giveNetwork()
  await pass(60 * MS_PER_SECOND)
  // Makes sure that the device was added. Only then does the button below say anything about the
  // next search.
  expect(world.server.devices.of(NOAH).map((device) => device.deviceType)).toEqual([deviceType])
  await tap('Continue to Add a New Device')
  expect(router.currentRoute.value.path).toBe(screen)
})

test.each([
  ['the user’s own lamp', true],
  ['a neighbour’s lamp', false],
])('the new Wi-Fi is sent to %s when the phone is in its network: %s', async (_, isOwn) => {
  // The two rows differ in a single point: whether the account lists this lamp. The phone joins
  // the lamp's network in both.
  const lamp = await search('QL461A')
  const { deviceId, deviceName, deviceType } = lamp.state
  const home = { ssid: 'Home', password: 'goodnight' }
  if (isOwn) useRoot().deviceList = [{ deviceId, deviceName, deviceType }]
  world.phone.join(lamp.ownNetwork?.ssid ?? '')
  go('/ql461configloading', { deviceType, home, fromWhere: 'configWifi' })
  await pass(60 * MS_PER_SECOND)
  // Looks at what the lamp has received. The text on the page alone wouldn't prove that a
  // neighbour's lamp never got the password.
  expect(lamp.sent.map(({ operation }) => operation).includes('wifiConfig')).toBe(isOwn)
  expect(says()).toContain(isOwn ? 'Successful!' : 'Wi-Fi Pairing Failed')
})

test.each(['K650TVS2', 'QL461A'] as const)(
  '"Retry" after a failed change of the Wi-Fi still means the user’s own %s',
  async (kind) => {
    // Two devices of the same kind are in range, and the neighbour's comes first. Only the
    // identity of the own one, passed along as `device`, tells them apart.
    const neighbours = await search(kind)
    const own = world.devices.unpack(kind)
    const { deviceId, deviceName, deviceType } = own.state
    const device = { deviceId, deviceName, deviceType }
    useRoot().deviceList = [device]
    go('/confignetwork', { device, fromWhere: 'configWifi' })
    await pass(MS_PER_SECOND)
    // One whole try: the form is filled in while the phone is at home, then the phone joins the
    // network of a device, and the second “Continue” sends the settings.
    async function setUp(network = '') {
      world.phone.join('Home')
      await pass(2 * MS_PER_SECOND)
      await giveNetwork()
      world.phone.join(network)
      await tap('Continue', 60 * MS_PER_SECOND)
    }
    // Two tries in the wrong network, then one in the right network. The second matters most: if
    // “Retry” lost `device` on its way back to the form, the neighbour's device would be accepted
    // as a new one.
    await setUp(neighbours.ownNetwork?.ssid)
    expect(says()).toContain('Wi-Fi Pairing Failed')
    await tap('Retry')
    await setUp(neighbours.ownNetwork?.ssid)
    expect(neighbours.state.wifi.network).toBeUndefined()
    await tap('Retry')
    await setUp(own.ownNetwork?.ssid)
    expect(own.state.wifi.network?.ssid).toBe('Home')
    expect(says()).toContain('Successful!')
  },
)

test('when a lamp has its settings, “Retry” only does what is missing', async () => {
  const lamp = await search('QL461A')
  const { deviceType, deviceName } = lamp.state
  // The bind request is refused once. The first try fails while the phone is away from home, the
  // first “Retry” uses up this refusal, and the second one succeeds.
  world.faults.set(BIND, { refuse: 500 }, 1)
  world.phone.staysAway = true
  world.phone.join(lamp.ownNetwork?.ssid ?? '')
  go('/ql461configloading', { deviceType, home: { ssid: 'Home', password: 'goodnight' } })
  await pass(90 * MS_PER_SECOND)
  expect(says()).toContain('Wi-Fi Pairing Failed')
  world.phone.join('Home')
  await tap('Retry', 10 * MS_PER_SECOND)
  expect(says()).toContain('Wi-Fi Pairing Failed')
  await tap('Retry', 10 * MS_PER_SECOND)
  expect(world.server.devices.of(NOAH)).toMatchObject([{ deviceName }])
  // Three tries, but the settings were sent once. The lamp already had them, so only the binding
  // was left to do.
  expect(lamp.sent.filter(({ operation }) => operation === 'wifiConfig')).toHaveLength(1)
})

test('the app doesn’t report another side of a bed than the one that the account has', async () => {
  const { deviceId, deviceName, deviceType } = (await search('R600')).state
  const device = { deviceId, deviceName, deviceType, deviceVersion: '1.53' }
  // Side 0 is the left one. The screen is told that it is taken, but not that it will belong to
  // this very user.
  await go('/selectleftright', { device, bed: { places: 2, taken: [0] } })
  await pass(MS_PER_SECOND)
  // On another phone.
  world.server.devices.bind(NOAH, { ...device, deviceSingleORDouble: 'double', leftRight: 0 })
  await tap('Right')
  await tap('Continue', 500)
  expect(says()).toContain('Device Already Exists')
})

test('“Continue” also succeeds after the answers to the first try were lost, when the side is the user’s already', async () => {
  const { deviceId, deviceName, deviceType } = (await search('R600')).state
  const device = { deviceId, deviceName, deviceType, deviceVersion: '1.53' }
  await go('/selectleftright', { device, bed: { places: 2, taken: [] } })
  await pass(MS_PER_SECOND)
  await tap('Left')
  // The request reaches the server, but its answer is lost. The refusal below also keeps the app
  // from learning the outcome by reading the device's data.
  world.faults.set(BIND, { lost: true }, 1)
  world.faults.set('/pro/account/device/info', { refuse: 500 }, 1)
  await tap('Continue', 100 * MS_PER_SECOND)
  // Now the two disagree: the server has the user on side 0, while the app's list is still empty.
  expect([world.server.devices.userOn(deviceId, 0), useRoot().deviceList]).toEqual([NOAH, []])
  await tap('Continue')
  // The side is occupied, but by the same user, so there is nobody to warn about. The app then
  // takes over the device with side 0.
  expect(says()).not.toContain('you will replace that user')
  expect(useRoot().getDevice(deviceType)).toMatchObject({ deviceId, leftRight: 0 })
})

test('a side that somebody else gets while the user chooses is shown as taken, and only then replaced', async () => {
  const { deviceId, deviceName, deviceType } = (await search('R600')).state
  const device = { deviceId, deviceName, deviceType, deviceVersion: '1.53' }
  const chloe = 1004
  await go('/selectleftright', { device, bed: { places: 2, taken: [] } })
  await pass(MS_PER_SECOND)
  // On another phone.
  world.server.devices.bind(chloe, { ...device, deviceSingleORDouble: 'double', leftRight: 0 })
  const sleeper = () => world.server.devices.userOn(deviceId, 0)

  await tap('Left')
  // The first “Continue” can't find out who has the side, so nothing may be replaced. The second
  // learns that it is taken and only warns. The third, after the user has chosen the occupied
  // side, replaces the other user.
  world.faults.set('/pro/account/device/deviceBindInfo', { refuse: 500 }, 1)
  await tap('Continue')
  expect([sleeper(), says().includes('No Network Connection')]).toEqual([chloe, true])
  await tap('Continue')
  expect([sleeper(), says().includes('you will replace that user')]).toEqual([chloe, true])
  await tap('Left Side (Occupied)')
  await tap('Continue')
  expect(sleeper()).toBe(NOAH)
})

test('a bed in which the partner sleeps isn’t updated without a question when its other side is added', async () => {
  for (const device of world.devices.all) device.carry(false)
  // This bed already exists in the world and has a user, so `search`, which unpacks a new device,
  // can't be used. The lines below repeat its steps.
  const bed = world.devices.find('R600000000038')
  bed.carry(true)
  bed.move('asleep')
  await Promise.all([onboardingOf(bed.deviceType), loadFamilies([{ ...bed.state, deviceVersion: '' }])])
  await router.push('/autosearch')
  await pass(MS_PER_SECOND)
  await tapDevice(10 * MS_PER_SECOND)
  await tap('Right Side (Occupied)')
  await tap('Continue', 10 * MS_PER_SECOND)
  expect(says()).toContain('Firmware upgrading will interrupt the monitoring')
  await tap('Cancel')
  await pass(60 * MS_PER_SECOND)
  expect(says()).toContain('You have completed the adding process')
  // The minute after “Cancel” would be enough for an update to begin. The old version proves that
  // none was installed.
  expect(bed.state.version).toBe('1.50')
})

/**
 * The number of searches that the phone is running for the app, to see whether one was really
 * started or stopped.
 */
const searches = () => world.kit.held().searches

test('a search that has found nothing goes on when the user comes back', async () => {
  const monitor = await search('K650T2', '/start')
  monitor.carry(false)
  await router.push('/autosearch')
  await pass(12 * MS_PER_SECOND)
  // The search has ended by itself and released the phone. Without this check the result below
  // could come from a search that never stopped.
  expect([says().includes('Scanning timed out'), searches()]).toEqual([true, 0])
  world.phone.background()
  monitor.carry(true)
  world.phone.foreground()
  await pass(MS_PER_SECOND)
  expect([says().includes('Scanning timed out'), says().includes(monitor.state.deviceName)]).toEqual([false, true])
})

test('who has refused a permission isn’t asked for it again at each return', async () => {
  await search('K650T2', '/start')
  world.phone.refusedPermissions.add('BLUETOOTH_CONNECT')
  await router.push('/autosearch')
  for (let times = 0; times < 3; times++) {
    await pass(MS_PER_SECOND)
    // Some phones report this, too, when their own question is closed.
    world.phone.background()
    world.phone.foreground()
  }
  // Three returns, but a single request. Otherwise closing the phone's own question would count as
  // a return and open the question again, without end.
  expect(world.faults.messages.get('system/requestBlePermission')?.times).toBe(1)
  await tap('Go to Turn ON')
  // The user has allowed it in the meantime. The next return must notice that and start one
  // search.
  world.phone.refusedPermissions.clear()
  world.phone.foreground()
  await pass(MS_PER_SECOND)
  expect(searches()).toBe(1)
})

test('while one kind is searched, no alert covers the page', async () => {
  const monitor = await search('K650T2', '/searchDevice?deviceType=52')
  await pass(30 * MS_PER_SECOND)
  expect(document.querySelector('[role=dialog]')).toBeNull()
  expect(says()).toContain('Click to refresh')
  // The monitor is in range but isn't of the kind in the address, so it must not be offered.
  expect(says()).not.toContain(monitor.state.deviceName)
})

test('a lamp that was chosen by hand is searched at once, but not again when the user comes back', async () => {
  const lamp = await search('QL461E', '/start')
  // Without power the lamp can't be found, so the search runs to its end.
  lamp.pullPlug()
  const product = { name: 'Lamp', imageUrl: '', deviceTypeList: [lamp.deviceType] }
  useRoot().categoryList = [{ name: 'Lamps', deviceList: [product] }]
  await go('/selectdevice')
  await tap('Lamp')
  expect([router.currentRoute.value.path, searches()]).toEqual(['/searchDevice', 1])
  // It may be reached through its own network.
  await pass(20 * MS_PER_SECOND)
  expect(router.currentRoute.value.path).toBe('/confignetwork')
  router.back()
  await pass(30 * MS_PER_SECOND)
  // The 30 seconds are longer than the search that led on to the form. If it started again, the
  // user would be sent forward once more and could never get back.
  expect([router.currentRoute.value.path, searches()]).toEqual(['/searchDevice', 0])
})

test('when a lamp without Bluetooth isn’t found, the user reads how to open its network', async () => {
  await router.push('/searchDevice?deviceType=40')
  await pass(21 * MS_PER_SECOND)
  expect(says()).toContain('hold the “Wi-Fi” key')
})

test('the search also lists the user’s own device, and says so at a tap', async () => {
  const sensor = await search('W319T')
  const { deviceId, deviceName } = sensor.state
  // It is used under a mattress.
  useRoot().deviceList = [{ deviceId, deviceName, deviceType: 20500 }]
  // The account lists the sensor under another kind than the search finds. Comparing kinds
  // wouldn't be enough; the device itself has to be recognised.
  await tapDevice(MS_PER_SECOND)
  expect(says()).toContain('Device Already Exists')
})

test('without location the form for the Wi-Fi says why it is needed, and the list of networks, too', async () => {
  world.phone.switches.location = 0
  await go('/confignetwork', { deviceType: 45 })
  await pass(MS_PER_SECOND)
  expect(says()).toContain('needs to be turned on to scan the device')
  // Closes the first question, so that the text expected below can only come from the list of
  // networks.
  await tap('No')
  document.querySelector<HTMLElement>('.qv-cell')?.click()
  await pass(MS_PER_SECOND)
  expect(says()).toContain('Scanning for WIFI needs')
})

test('when the phone never answers with its Wi-Fi networks, the list closes, and the next tap opens it again', async () => {
  await go('/confignetwork', { deviceType: 45 })
  const openList = async (soon: number) => {
    document.querySelector<HTMLElement>('.qv-cell')?.click()
    await pass(soon)
  }
  world.faults.set('tallorNetNative.startWiFiScan', { silent: true }, 1)
  // The silence applies to one request. After 31 seconds the app must have given up waiting and
  // uncovered the page, or the second tap couldn't reach the field.
  await openList(31 * MS_PER_SECOND)
  expect([isCovered(), says().includes('Operation failed')]).toEqual([false, true])
  await openList(3 * MS_PER_SECOND)
  expect(document.querySelector('[role=dialog]')?.textContent).toContain('Home')
})
