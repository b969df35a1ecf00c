/*
 * Runs the adding of a nearby device from start to end against a simulated world of devices,
 * server and kit. Before each test the modules are reset and a user without devices signs in, and
 * `world` and `root` are set anew. The tests then go through `bring`, which starts an attempt,
 * presses the button when asked and lets the clock run on. They compare its outcome with what the
 * server stored, what the app's store lists and which links the kit still holds.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { BluetoothMonitor } from '../../../sim/devices/monitors/bluetoothMonitor'
import { identityOf, type Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'
import type { Stage } from './addNearbyDevice'

/** A user without devices. */
const NOAH = 1005
const BIND = '/pro/account/device/bind'

let world: World
let root: ReturnType<typeof import('../../store/root').useRoot>

const twin = (kind: Kind) => world.devices.find<BluetoothMonitor>(identityOf(kind).deviceName)
const onServer = () => world.server.devices.of(NOAH).map(({ deviceId }) => deviceId)
const inApp = () => root.deviceList.map(({ deviceId }) => deviceId)

/** Adds a device. The user presses its button when asked. */
async function bring(kind: Kind, during: (stage: Stage, attempt: Attempt) => void = () => {}) {
  const { Attempt } = await import('../attempt')
  const { addNearbyDevice } = await import('./addNearbyDevice')
  const { readNewDevice } = await import('./newDevice')
  const attempt = new Attempt()
  const found = twin(kind).radio.advertise()
  // The press comes three seconds later because `addNearbyDevice` tells of the stage before it
  // starts to listen for the button. A press made at once would go unheard.
  const press = () => setTimeout(() => twin(kind).pressButton(), 3 * MS_PER_SECOND)
  const tell = (stage: Stage) => {
    if (stage === 'button') press()
    during(stage, attempt)
  }
  const { deviceName, deviceType, deviceMac } = identityOf(kind)
  // Some kinds don't advertise, but another maker's device may do so under their name.
  const newDevice = found ? readNewDevice(found) : { deviceName, deviceType, address: deviceMac }
  // Stays undefined if the adding hasn't settled by the time the clock has run on.
  let known: Awaited<ReturnType<typeof addNearbyDevice>> | undefined
  addNearbyDevice(attempt, newDevice, tell).then((outcome) => {
    known = outcome
    // Ending the attempt drops the link, unless the Wi-Fi set-up still needs it, so that tests can
    // count what is held afterwards.
    attempt.end()
  })
  // Long enough for the 60 seconds of waiting for a button to run out.
  await pass(200 * MS_PER_SECOND)
  return known
}

beforeEach(async () => {
  // Gives each test fresh module state. This is why `bring` imports the app's modules itself,
  // instead of at the top.
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  root = await signIn(world, NOAH)
  root.bleEnable = true
  // Loaded in advance, so that the test's clock stands still meanwhile.
  const { deviceType } = twin('W318T')
  await (await import('./onboarding')).onboardingOf(deviceType)
  await (await import('../capabilities/controlsOf')).loadFamilies([{ deviceId: '', deviceName: '', deviceType }])
})

test.each<Kind>(['W540A', 'K650T2', 'KM350', 'W318T', 'W319T', 'W672M', 'TULME', 'TULME2T'])(
  'a %s gets its user, and is added to the account',
  async (kind) => {
    const outcome = await bring(kind)
    const { deviceId, deviceName, deviceMac } = identityOf(kind)
    expect(outcome).toMatchObject({
      ok: true,
      data: { device: { deviceId, deviceName, deviceVersion: '1.05' }, next: 'bound' },
    })
    expect([onServer(), inApp()]).toEqual([[deviceId], [deviceId]])
    // Of these kinds only one is stored with an address; for the others `recordOf` leaves the
    // field out.
    expect(root.deviceList[0].macAddr).toBe(kind === 'KM350' ? deviceMac : undefined)
    expect(world.server.scenes.deviceInRole(NOAH, 'monitor')).toBe(deviceId)
    expect(twin(kind).sent.some(({ operation }) => ['login', 'setUserID'].includes(operation))).toBe(true)
  },
)

test.each<Kind>(['VEY_RVB', 'VEY_RVB_7'])('a %s is stored with its Bluetooth address', async (kind) => {
  const { loadFamilies } = await import('../capabilities/controlsOf')
  const { deviceId, deviceName, deviceType, deviceMac } = identityOf(kind)
  await loadFamilies([{ deviceId, deviceName, deviceType }])
  await (await import('./onboarding')).onboardingOf(deviceType)
  await bring(kind)
  expect(world.server.devices.of(NOAH)).toMatchObject([{ deviceId, deviceName, macAddr: deviceMac }])
  expect(inApp()).toEqual([deviceId])
})

test('a new clip-on monitor records from ten to seven', async () => {
  await bring('TULME2T')
  // The duration is in minutes: 540 are nine hours, so from 22:00 it ends at 7:00, the `endHour`
  // on the server.
  expect(twin('TULME2T').state.hours).toEqual({ hour: 22, minute: 0, duration: 540 })
  const { deviceId, deviceType } = identityOf('TULME2T')
  expect(world.server.scenes.settings(NOAH, deviceId, deviceType)).toMatchObject({ startHour: 22, endHour: 7 })
})

test.each<Kind>(['K650TVS2', 'QL461A'])('a %s, which has no Bluetooth, can’t be added over it', async (kind) => {
  const { deviceType } = identityOf(kind)
  await (await import('./onboarding')).onboardingOf(deviceType)
  expect(await bring(kind)).toEqual({ ok: false, why: 'away' })
  expect([onServer(), world.kit.held().links]).toEqual([[], 0])
})

test('a pillow isn’t added until its button is pressed', async () => {
  // The press that `bring` plans now does nothing, so only the time limit ends the wait.
  vi.spyOn(twin('W318T'), 'pressButton').mockImplementation(() => {})
  expect(await bring('W318T')).toEqual({ ok: false, why: 'away' })
  expect([onServer(), world.kit.held().links]).toEqual([[], 0])
})

test('if a pillow goes out of reach while it waits for its button, the attempt ends at once', async () => {
  let waited = 0
  await bring('W318T', (stage, attempt) => {
    if (stage !== 'button') return
    const since = Date.now()
    attempt.onEnd(() => {
      waited = Date.now() - since
    })
    // One second is before the planned press at three, so the lost link has to decide the wait.
    setTimeout(() => twin('W318T').carry(false), MS_PER_SECOND)
  })
  expect(waited).toBe(MS_PER_SECOND)
  expect(onServer()).toEqual([])
})

test('a device that the server has accepted is added, even if the user has left the screen', async () => {
  world.faults.set(BIND, { late: 5 * MS_PER_SECOND })
  const before = world.kit.held()
  // The attempt ends one second into the binding, while the server's answer takes five.
  await bring('W540A', (stage, attempt) => stage === 'adding' && setTimeout(() => attempt.end(), MS_PER_SECOND))
  expect([onServer(), inApp()]).toEqual([['46000001'], ['46000001']])
  expect(world.kit.held()).toEqual(before)
})

test.each<Stage>(['connecting', 'button', 'adding'])(
  'an attempt that ends while it is %s leaves nothing behind',
  async (when) => {
    const before = world.kit.held()
    // Ends the attempt from within `tell`, before the step of that stage begins. A pillow is used
    // because it goes through all three stages.
    await bring('W318T', (stage, attempt) => stage === when && attempt.end())
    expect(world.kit.held()).toEqual(before)
  },
)
