import { beforeEach, expect, test } from 'vitest'
import type { Keeper } from '../../sim/devices/monitors/keeper'
import type { Kind } from '../../sim/models'
import type { World } from '../../sim/world'
import { openScreens, router } from '../../tests/app'
import { openWorld, pass, signIn } from '../../tests/world'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { onboardingOf } from '../devices/onboarding/onboarding'
import { useRoot } from '../devices/store/root'
import { go } from '../ui/navigation'
import './screens'

const SECOND = 1000
/** Owns nothing yet. */
const NOAH = 1005
const BIND = '/pro/account/device/bind'

let world: World

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  await signIn(world, NOAH)
  await openScreens()
})

const says = () => document.body.textContent ?? ''
async function tap(name: string, soon = SECOND) {
  const buttons = [...document.querySelectorAll('button')]
  buttons.find(({ textContent }) => textContent?.trim() === name)?.click()
  await pass(soon)
}
async function tapDevice(soon: number) {
  document.querySelector<HTMLElement>('li button')?.click()
  await pass(soon)
}

/** Only one new device is near. */
async function search(kind: Kind, screen = '/autosearch') {
  for (const device of world.devices.all) device.carry(false)
  const device = world.devices.unpack(kind)
  // No time passes while its code loads.
  await Promise.all([onboardingOf(device.deviceType), loadFamilies([{ ...device.state, deviceVersion: '' }])])
  await router.push(screen)
  await pass(SECOND)
  return device
}

async function choose(kind: Kind) {
  const device = await search(kind)
  await tapDevice(2 * SECOND)
  return device
}

const press = (pillow: object) => (pillow as Keeper).pressButton()

async function giveNetwork() {
  const password = document.querySelector<HTMLInputElement>('input[type=password]') as HTMLInputElement
  password.value = 'goodnight'
  password.dispatchEvent(new Event('input'))
  await pass(100)
  await tap('Continue', 30 * SECOND)
}

const byButton = async () => {
  press(await choose('W318T'))
  await pass(3 * SECOND)
}
const atOnce = () => choose('K650T2')
const overWifi = async () => {
  await choose('K650TVS3')
  await giveNetwork()
}
const onOneSide = async () => {
  await choose('R600')
  await giveNetwork()
  await tap('Left')
  await tap('Continue')
}

const isCovered = () => Boolean(document.querySelector('.bind-loading, .loading'))

test.each([
  ['a pillow whose button was pressed', byButton, BIND, 'No Network Connection'],
  ['a monitor that needs no button', atOnce, BIND, 'Device Connection Failed'],
  ['a bed that may be for two', () => choose('R600'), '/pro/account/device/deviceBindInfo', 'Device Connection Failed'],
  ['a monitor on Wi-Fi', overWifi, BIND, 'Wi-Fi Pairing Failed'],
  ['one side of a bed', onOneSide, BIND, 'No Network Connection'],
])('who is refused %s reads the server’s reason, or else what may help', async (_, bring, path, otherwise) => {
  const before = world.kit.held()
  for (const message of ['It was reported stolen.', '']) {
    world.faults.set(path, { refuse: 7, message })
    await bring()
    expect(says()).toContain(message || otherwise)
    expect([isCovered(), world.server.devices.of(NOAH)]).toEqual([false, []])
    await router.replace('/start')
    await pass(10 * SECOND)
    expect(world.kit.held()).toEqual(before)
  }
})

test('Bluetooth that went off unheard is asked for after a tap on a device', async () => {
  await search('K650T2')
  world.phone.switches.bluetooth = false
  await tapDevice(SECOND)
  expect([isCovered(), world.phone.switches.bluetooth]).toEqual([false, true])
  expect(world.faults.messages.get('ble/enable')?.times).toBe(1)
})

test('who has chosen by hand looks for all kinds afterwards', async () => {
  const sensor = await search('W319T', '/searchDevice?deviceType=60')
  await tapDevice(3 * SECOND)
  press(sensor)
  await pass(4 * SECOND)
  world.devices.unpack('K650T2')
  await tap('Continue to Add a New Device', 2 * SECOND)
  expect(says()).toContain('K65T200000147')
})

test.each([
  ['K650TVS3', '/autosearch'],
  ['TD650W', '/selectdevice'],
] as const)('after a %s on Wi-Fi the next device is added at %s', async (kind, screen) => {
  const { deviceType } = await choose(kind)
  // A newer firmware would come first.
  world.faults.set('/pro/version/h5DevcieVersion/get', { answer: { status: 0, data: [] } })
  await giveNetwork()
  await pass(60 * SECOND)
  expect(world.server.devices.of(NOAH).map((device) => device.deviceType)).toEqual([deviceType])
  await tap('Continue to Add a New Device')
  expect(router.currentRoute.value.path).toBe(screen)
})

test.each([
  ['the user’s own lamp', true],
  ['a neighbour’s lamp', false],
])('the new Wi-Fi is told to %s in whose network the phone is: %s', async (_, isOwn) => {
  const lamp = await search('QL461A')
  const { deviceId, deviceName, deviceType } = lamp.state
  const home = { ssid: 'Home', password: 'goodnight' }
  if (isOwn) useRoot().deviceList = [{ deviceId, deviceName, deviceType }]
  world.phone.join(lamp.ownNetwork?.ssid ?? '')
  go('/ql461configloading', { deviceType, home, fromWhere: 'configWifi' })
  await pass(60 * SECOND)
  expect(lamp.sent.map(({ operation }) => operation).includes('wifiConfig')).toBe(isOwn)
  expect(says()).toContain(isOwn ? 'Successful!' : 'Wi-Fi Pairing Failed')
})
