/*
 * Runs the load that follows a log-in against a simulated server and phone, then reads what the
 * store and the phone's storage hold. `world.faults` makes one path refuse, come late or answer
 * something else, while the other requests go on as usual. Each test begins signed in to a new
 * world, and has no list from the server until it calls `load()`. The later tests depend on the
 * order of events: an answer requested before a change must not undo that change.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import { DataManager } from '../../platform/storage/dataManager'
import { MS_PER_MINUTE } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { loadFamilies } from '../capabilities/controlsOf'
import { reportMark } from '../history/reportMark'
import { getSleepAidAndMonitorDevice } from '../scene/roles'
import { getBedCount } from './bedCount'
import { clearLocalDeviceList, dropDevice, findObstacle, refreshBoundDeviceList, updateDeviceList } from './deviceList'
import { commonCallWhenLogin } from './loadDevices'

const ANNA = 1001
const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const LAST_REPORT = '/pro/data/history/lastReport'

let world: World
let root: ReturnType<typeof useRoot>

const kinds = () => root.deviceList.map(({ deviceType }) => deviceType)

const load = () => soon(commonCallWhenLogin())

beforeEach(async () => {
  world = openWorld()
  root = await signIn(world)
  await loadFamilies([mattress])
  world.faults.set(LAST_REPORT, { answer: { status: 0, data: { originStartTime: 1746370500 } } })
})

test('a login loads the devices, new firmware, the second sleeper, the roles and the newest report', async () => {
  await load()
  expect(kinds()).toEqual([38, 20489, 41, 53, 11])
  expect(root.showNewVersionList).toEqual([38, 53])
  expect(getBedCount('38000001')).toBe(2)
  expect(getSleepAidAndMonitorDevice()).toMatchObject({ sleepAid: { deviceType: -1 }, monitor: { deviceType: 38 } })
  expect(reportMark()).toBe(1746370500)
})

// The count is stored by bed and not by user, so it outlives `clearAllData()`. The second id was
// never stored, which reads as 0.
test('the phone’s next user also finds how many people share a bed', async () => {
  await load()
  DataManager.clearAllData()
  expect(['38000001', '38000002'].map(getBedCount)).toEqual([2, 0])
})

test('a server that doesn’t say how many people share a bed leaves the known number', async () => {
  await load()
  // This answer succeeds but has no `useTypeFlag`, so `setBedCount` isn't called and the 2 of the
  // first load stays.
  world.faults.set('/pro/account/device/deviceBindInfo', {
    answer: { status: 0, data: { deviceInfo: {}, bindInfo: [] } },
  })
  await load()
  expect(getBedCount('38000001')).toBe(2)
})

test('the mark of the newest report never moves back', async () => {
  await load()
  world.faults.set(LAST_REPORT, { answer: { status: 0, data: { originStartTime: 1000 } } })
  await load()
  expect(reportMark()).toBe(1746370500)
})

test('an impossible time doesn’t move the mark, and is replaced if it was stored', async () => {
  localStorage.setItem(`last_report_start_time_${ANNA}`, '4294967295')
  await load()
  expect(reportMark()).toBe(1746370500)
  // The usual time multiplied by 1000, as if the server had sent milliseconds. It is later than
  // the mark, so a mere comparison of the two would accept it.
  world.faults.set(LAST_REPORT, { answer: { status: 0, data: { originStartTime: 1746370500000 } } })
  await load()
  expect(reportMark()).toBe(1746370500)
})

test('devices that the app doesn’t support are left out', async () => {
  const device = { deviceId: '3', deviceName: 'P10000000003', deviceType: 3, deviceVersion: '1.0' }
  world.server.devices.bind(ANNA, device)
  await load()
  expect(kinds()).toEqual([38, 20489, 41, 53, 11])
})

test.each<[string, Fault]>([
  ['refuses', { refuse: 500 }],
  ['forgets to send', { answer: { status: 0 } }],
])('a list that the server %s does not empty the devices of the last launch', async (_, fault) => {
  await load()
  // A new store stands for the next launch. It can only have the devices from the phone's storage,
  // because the second load gets no list.
  setActivePinia(createPinia())
  root = useRoot()
  world.faults.set('/pro/account/device/info', fault)
  await load()
  expect(kinds()).toEqual([38, 20489, 41, 53, 11])
})

// Firmware offers and bed counts are requested side by side once the list is there, so a refusal
// of one must not cost the other.
test('without an answer about firmware the app still learns how many people share a bed', async () => {
  world.faults.set('/pro/version/h5DevcieVersion/get', { refuse: 500 })
  await load()
  expect(root.showNewVersionList).toEqual([])
  expect(getBedCount('38000001')).toBe(2)
})

test('when the app comes back, a refused request about firmware leaves the known offers', async () => {
  await load()
  const offers = () => root.deviceList.map(({ upgradeInfo }) => upgradeInfo?.devVer)
  const known = offers()
  expect(known).toContain('1.53')
  world.faults.set('/pro/version/h5DevcieVersion/get', { refuse: 500 })
  await soon(refreshBoundDeviceList())
  expect(offers()).toEqual(known)
})

test('the devices are also certain after a glance at another app, while the rest was still loading', async () => {
  // The slow scene keeps the log-in unfinished at two seconds, when the user leaves and returns.
  // The return sets `devicesListedAt` to 0, and only a list requested after it can raise it again.
  world.faults.set('/pro/scene/info', { late: 3000 })
  const loading = commonCallWhenLogin()
  await pass(2000)
  world.phone.background()
  world.phone.foreground()
  await soon(loading, 20_000)
  expect(root.devicesListedAt).toBeGreaterThan(0)
})

test('a list that comes late doesn’t bring back a device that a newer one lacks', async () => {
  await load()
  // Only the next request is late. The one after it overtakes it and moves `lastOutdated` past it.
  // When the late answer comes, the newer list is under a minute old, so the answer is dropped
  // without asking again.
  world.faults.set('/pro/account/device/info', { late: 5000 }, 1)
  const late = updateDeviceList()
  world.server.devices.drop(world.server.devices.own(ANNA, mattress.deviceId))
  await soon(updateDeviceList(), 1000)
  await soon(late)
  expect(kinds()).toEqual([20489, 41, 53, 11])
})

test('a monitor that was sold is noticed, also when the user removes another device meanwhile', async () => {
  await load()
  // A list counts as new for one minute. Without this pause `findObstacle` would trust the loaded
  // one and never ask the server.
  await pass(2 * MS_PER_MINUTE)
  world.server.devices.drop(world.server.devices.own(ANNA, mattress.deviceId))
  const obstacle = findObstacle(mattress)
  // Happens while the request is under way and makes its answer outdated. The last list is two
  // minutes old, so the server is asked once more, and that answer lacks the mattress.
  dropDevice(root.deviceList[1])
  expect(await soon(obstacle)).toBe('monitorAway')
})

test('a log-out removes the devices, also for the next launch', async () => {
  await load()
  clearLocalDeviceList()
  expect(root.deviceList).toEqual([])
  // A new store shows that the stored list was emptied too, not just the one in memory.
  setActivePinia(createPinia())
  expect(useRoot().deviceList).toEqual([])
})
