/*
 * Runs the scene functions against a simulated server and compares two places that can differ: the
 * roles kept in the store, read with `getSleepAidAndMonitorDevice`, and the roles that the server
 * holds, read with `served`. Each test starts in a new world with four bound devices. Tests change
 * the store's device list or the server's scene directly, or set a fault for a path, before they
 * call the function in question.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { Call } from '../../../sim/server/server'
import type { World } from '../../../sim/world'
import { openWorld, signIn, soon } from '../../../tests/world'
import { forgetUser } from '../../people/forgetUser'
import type { useRoot } from '../../store/root'
import * as codes from '../kinds/codes'
import { getSleepAidAndMonitorDevice } from './roles'
import {
  getSceneInfo,
  getSleepAidInfo,
  repairSceneRoles,
  takeFreeRole,
  updateSceneInfo,
  updateSceneMonitorDevice4NewUser,
} from './scene'

const ANNA = 1001
const BEN = 1002

const device = (deviceType: number, deviceId: string) => ({ deviceType, deviceId, deviceName: deviceId })
const mattress = device(codes.DEVICE_TYPE_R600, '38000001')
const monitor = device(codes.DEVICE_TYPE_K650TVS3, '89000001')
const lamp = device(codes.DEVICE_TYPE_QL461A, '41000001')
const clock = device(codes.DEVICE_TYPE_TD650W, '53000001')
/**
 * Has to equal what `phoneDevice` builds for Anna, with the user id as both id and name, since
 * `toEqual` compares every field.
 */
const phone = device(codes.DEVICE_TYPE_PHONE, String(ANNA))

let world: World
let root: ReturnType<typeof useRoot>

function logIn(userId: number) {
  const { accounts } = world.server
  return accounts.logIn(accounts.user(userId), { reply: {} } as Call)
}

/**
 * Maps each role to a device type. If a role were listed twice, its last entry would win.
 */
const served = (userId: number) =>
  Object.fromEntries(
    world.server.scenes.record(userId).sceneBase.devices.map(({ deviceRole, deviceType }) => [deviceRole, deviceType]),
  )

beforeEach(async () => {
  world = openWorld()
  root = await signIn(world)
  root.deviceList = [mattress, monitor, lamp, clock]
})

// `matchingAid` keeps the wanted device if it matches. Otherwise it searches the bound ones: the
// monitor gets the clock instead of the lamp or the phone, while nothing matches the mattress, so
// the phone steps in.
test.each([
  { wanted: [monitor, lamp], taken: [monitor, clock], why: 'the monitor can only switch another lamp' },
  { wanted: [monitor, phone], taken: [monitor, clock], why: 'the monitor can switch a lamp' },
  { wanted: [mattress, clock], taken: [mattress, phone], why: 'the mattress can switch no lamp' },
])('another sleep aid gets the role when $why', async ({ wanted, taken }) => {
  expect(await soon(updateSceneInfo({ monitor: wanted[0], sleepAid: wanted[1] }))).toBe(true)
  expect(getSleepAidAndMonitorDevice()).toEqual({ monitor: taken[0], sleepAid: taken[1] })
  expect(served(ANNA)).toEqual({ monitor: taken[0].deviceType, sleepAid: taken[1].deviceType })
})

// An empty list is truthy, so `keepScene` searches it, finds no scene and the old roles stay.
// Without a list, the roles that were sent are kept.
test.each<{ fault: Fault; ok: boolean; why: string }>([
  { fault: { refuse: 1005 }, ok: false, why: 'a refusal' },
  { fault: { refuse: 500 }, ok: false, why: 'a broken server' },
  { fault: { answer: { status: 0, data: [] } }, ok: false, why: 'a reply without the scene' },
  { fault: { answer: { status: 0 } }, ok: true, why: 'a reply without any list' },
  { fault: { answer: { status: 0, data: {} } }, ok: true, why: 'a reply that tells no scene' },
])('after $why the roles have changed: $ok', async ({ fault, ok }) => {
  await soon(updateSceneInfo({ monitor: mattress, sleepAid: phone }))
  world.faults.set('/pro/scene/update', fault, 1)
  expect(await soon(updateSceneInfo({ monitor, sleepAid: phone }))).toBe(ok)
  expect(getSleepAidAndMonitorDevice().monitor).toEqual(ok ? monitor : mattress)
})

test('bound devices take the roles that the phone holds', async () => {
  world.server.scenes.setRole(ANNA, 'monitor', phone)
  // The order matters: `fillRoles` takes the first monitor in this list, so the mattress behind it
  // gets no role.
  root.deviceList = [clock, monitor, mattress]
  await soon(getSceneInfo().then(repairSceneRoles))
  expect(getSleepAidAndMonitorDevice()).toEqual({ sleepAid: clock, monitor })
  expect(served(ANNA)).toEqual({ monitor: monitor.deviceType, sleepAid: clock.deviceType })
})

// `getSceneInfo` gives false here, so `repairSceneRoles` fills the role in the store only, with
// the mattress as the first monitor in the list.
test('a scene that could not be read is not replaced on the server, but the home page has a monitor', async () => {
  world.server.scenes.setRole(ANNA, 'monitor', monitor)
  world.faults.set('/pro/scene/info', { refuse: 500 })
  await soon(getSceneInfo().then(repairSceneRoles))
  expect(getSleepAidAndMonitorDevice().monitor).toEqual(mattress)
  expect(served(ANNA).monitor).toBe(monitor.deviceType)
})

// No request is needed: the holders are looked up in the device list at each reading. The mattress
// doesn't step in, because reading assigns no roles.
test('a device that is no longer bound loses its role', async () => {
  await soon(updateSceneInfo({ monitor, sleepAid: clock }))
  root.deviceList = [mattress, lamp]
  expect(getSleepAidAndMonitorDevice()).toEqual({ sleepAid: phone, monitor: phone })
})

test('the partner gets the mattress as monitor with his own login, and the phone user keeps her scene', async () => {
  await soon(updateSceneInfo({ monitor, sleepAid: clock }))
  const cookie = `sid=${logIn(BEN)}`
  world.server.scenes.setRole(BEN, 'monitor', phone)
  await soon(updateSceneMonitorDevice4NewUser(mattress, { cookie, userId: String(BEN), countryCode: 'DE' }))
  expect(served(BEN).monitor).toBe(mattress.deviceType)
  expect(served(ANNA).monitor).toBe(monitor.deviceType)
  expect(getSleepAidAndMonitorDevice()).toEqual({ sleepAid: clock, monitor })
})

test('the settings of the sleep aid come from the server', async () => {
  // The phone holds the sleep aid's role, so the settings are stored under Anna's user id as
  // device id.
  world.server.scenes.configure(ANNA, String(ANNA), { sleepAidingflag: 0, aidingTime: 45 })
  await soon(getSleepAidInfo())
  expect(root.sleepConfig).toEqual({ sleepFlag: false, sleepAidTime: 45 })
})

test('a first monitor gets its role at once, and if the server refuses that, it is reported again after the next login', async () => {
  root.deviceList = []
  await soon(updateSceneInfo({ monitor: phone, sleepAid: phone }))
  root.deviceList = [mattress]
  world.faults.set('/pro/scene/update', { refuse: 1 }, 1)
  // Not awaited: the store has to change before the server answers. The later reload brings back
  // the phone as monitor, which makes `fillRoles` report a change to send.
  takeFreeRole(mattress)
  expect(getSleepAidAndMonitorDevice()).toEqual({ sleepAid: phone, monitor: mattress })
  await soon(getSceneInfo().then(repairSceneRoles))
  expect(getSleepAidAndMonitorDevice()).toEqual({ sleepAid: phone, monitor: mattress })
  expect(served(ANNA)).toMatchObject({ monitor: mattress.deviceType })
})

test('the first device of the phone’s next user gets its role, whatever the former user had', async () => {
  await soon(updateSceneInfo({ monitor, sleepAid: phone }))
  forgetUser()
  root = await signIn(world, BEN)
  // An empty list leaves the store's scene as it is. If Anna's monitor were still in it,
  // `takeFreeRole` would find the role taken and send nothing.
  world.faults.set('/pro/scene/info', { answer: { status: 0, data: [] } })
  await soon(getSceneInfo())
  root.deviceList = [monitor]
  takeFreeRole(monitor)
  await soon(Promise.resolve())
  expect(served(BEN)).toMatchObject({ monitor: monitor.deviceType })
})
