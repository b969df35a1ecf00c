/*
 * Adds devices the way a user does and checks that the account on the server and the list in the
 * app agree afterwards. A table names the operations that some kinds depend on, and every one of
 * them is combined with every fault. Each combination is played twice on the same device, first
 * with the fault and then without, so that whatever the first round left behind must not hinder
 * the second.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Device } from '../../../sim/devices/device'
import type { BluetoothMonitor } from '../../../sim/devices/monitors/bluetoothMonitor'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Stage } from './addNearbyDevice'

/** A user without devices. */
const NOAH = 1005
const BIND = '/pro/account/device/bind'

let world: World
let root: ReturnType<typeof import('../../store/root').useRoot>

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  root = await signIn(world, NOAH)
  root.bleEnable = true
})

/** Loads the code in advance, so that the test's clock stands still meanwhile. */
async function prepare({ state, deviceType }: Device) {
  await (await import('../capabilities/controlsOf')).loadFamilies([{ ...state, deviceVersion: '' }])
  await (await import('./onboarding')).onboardingOf(deviceType)
}

/** Adds a device as a user does: from the search or from its own network, with all steps that the app asks for. */
async function bring(device: Device) {
  const { Attempt } = await import('../attempt')
  const { addNearbyDevice } = await import('./addNearbyDevice')
  const { wifiJoiner, bindOnlineDevice } = await import('./joinWifi')
  const { disconnect } = await import('./setupLink')
  const { readNewDevice } = await import('./newDevice')
  const attempt = new Attempt()
  // Three seconds are well within the 60 that the app waits for the button.
  const press = () => setTimeout(() => (device as BluetoothMonitor).pressButton(), 3 * MS_PER_SECOND)

  // `known` is missing for a device in its own network, which is read there first. Each call makes
  // a new joiner, so nothing configured earlier is reused.
  async function moveInWith(known?: Parameters<typeof wifiJoiner>[1]) {
    const pairing = new Attempt()
    const { ssid, password } = world.devices.networks[0]
    const found = await wifiJoiner(device.deviceType, known, { ssid, password }).join(pairing)
    // A bed with sides needs one chosen before binding. The side also matters if the answer is
    // lost, as the device only counts as bound if the server's record has the same side.
    await bindOnlineDevice(
      pairing,
      device.model.sides ? { ...found, deviceSingleORDouble: 'double', leftRight: 1 } : found,
    )
  }

  async function goOn() {
    // Kinds that open a network but have no Bluetooth can't be found by the search, so they skip
    // the meeting.
    if (device.model.opens && !device.model.bluetooth) {
      // The guide asks the user to press its Wi-Fi key.
      device.wifi.forget()
      world.phone.join(device.ownNetwork?.ssid ?? '')
      return moveInWith()
    }
    const found = device.radio.advertise()
    const met =
      found && (await addNearbyDevice(attempt, readNewDevice(found), (at: Stage) => at === 'button' && press()))
    // Ending the meeting closes its link, except when the device still needs it for the Wi-Fi
    // settings.
    attempt.end()
    if (met?.ok && met.data.next === 'wifi') return moveInWith(met.data.device)
    // The user has left: no further step needs the connection.
    disconnect()
  }

  // Not awaited, because a fault may keep it from ever finishing. The 300 seconds cover, for
  // instance, 150 for a set-up in the device's own network and 65 for binding.
  goOn()
  await pass(300 * MS_PER_SECOND)
}

test('a bedding module is bound with its number of sensors', async () => {
  const bed = world.devices.unpack('R645W')
  await prepare(bed)
  await bring(bed)
  expect(world.server.devices.of(NOAH)).toMatchObject([{ bedType: 2 }])
})

test('a lamp that gets the Wi-Fi settings over Bluetooth is bound like a bed for one', async () => {
  const lamp = world.devices.unpack('QL461E')
  await prepare(lamp)
  await bring(lamp)
  // The path is looked for in the serialized message. Frames without data serialize to undefined,
  // hence the optional call.
  const binding = world.phone.frames.find(({ message }) => JSON.stringify(message.data)?.includes(BIND))
  expect(binding?.message.data).toMatchObject({ param: { deviceSingleORDouble: 'single', leftRight: 0 } })
})

/** The operations that adding each kind needs, in order. */
const steps: Partial<Record<Kind, string[]>> = {
  W318T: [
    'w318tBleApi.connectDevice',
    'w318tBleApi.getDeviceSystemInfo',
    'w318tBleApi.postNotify',
    'w318tBleApi.login',
    BIND,
  ],
  TULME2T: ['g730tBleApi.setUserID', 'g730tBleApi.setMonitorTime'],
  VEY_RVB: ['rv22605Api.userInfo', 'rv22605Api.checkTime'],
  R600: [
    'r600BleApi.connectDevice',
    '/pro/account/device/deviceBindInfo',
    'r600BleApi.serverConfig',
    'r600BleApi.wifiConfig',
    'r600BleApi.getWifiStatus',
    'socketClientApi2.getIP',
    BIND,
  ],
  R645W: ['r645wBleApi.querySensorState'],
  QL461A: [
    'qL461TcpApi.getDeviceInfo',
    'qL461TcpApi.getDeviceMAC',
    'qL461TcpApi.setServerAddress',
    'qL461TcpApi.wifiConfig',
    BIND,
  ],
}
/**
 * The last two differ in what the app can know: a late answer still arrives, while a lost one
 * leaves the work done and the app unaware of it.
 */
const faults: [what: string, Fault][] = [
  ['refused', { refuse: 7 }],
  ['never answered', { silent: true }],
  ['answered late', { late: MS_PER_SECOND }],
  ['done, and the answer lost', { lost: true }],
]
/**
 * The 22 steps above with four faults each make 88 cases.
 */
const cases = Object.entries(steps).flatMap(([kind, steps]) =>
  steps.flatMap((step) => faults.map(([what, fault]) => [kind as Kind, step, what, fault] as const)),
)

test.each(cases)(
  '%s, %s %s: server and app agree on its owner, no connection is left, and the next attempt adds it',
  async (kind, step, what, fault) => {
    const device = world.devices.unpack(kind)
    await prepare(device)
    const onServer = () => world.server.devices.of(NOAH).map(({ deviceId }) => deviceId)
    const inApp = () => root.deviceList.map(({ deviceId }) => deviceId)
    const before = world.kit.held()

    world.faults.set(step, fault)
    await bring(device)
    // The first round may fail, but not halfway: either both sides list the device or neither
    // does.
    expect(inApp()).toEqual(onServer())
    expect(world.kit.held()).toEqual(before)
    // A delay of one second is no reason to fail, so here the device must be bound in the first
    // round.
    if (what === 'answered late') expect(onServer()).toEqual([device.deviceId])

    world.faults.clear()
    // If the first round bound the device already, this one must end with a single entry and no
    // duplicate.
    await bring(device)
    expect([inApp(), onServer()]).toEqual([[device.deviceId], [device.deviceId]])
    expect(world.kit.held()).toEqual(before)
  },
)
