/*
 * Removes the mattress, which is the main monitor at first, and checks that the phone and the
 * server agree on what is left and on who monitors the night. The second test lets the removal
 * overtake answers that were requested before it.
 */
import { expect, test } from 'vitest'
import type { Fault } from '../../../sim/faults'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import { useRoot } from '../../store/root'
import { getSleepAidAndMonitorDevice } from '../scene/roles'
import { getSceneInfo } from '../scene/scene'
import { refreshBoundDeviceList, updateDeviceList } from './deviceList'
import { unbindDevice } from './unbindDevice'

const MATTRESS = 38
const MONITOR = 20489

// `holder` is the kind that should be the monitor afterwards. It also tells whether the removal
// counts: 2025 means that the device had already left the account, so it ends like a success,
// while 1005 changes nothing.
test.each<{ server: string; fault?: Fault; holder: number }>([
  { server: 'agrees', holder: MONITOR },
  { server: 'no longer knows it', fault: { refuse: 2025 }, holder: MONITOR },
  { server: 'refuses', fault: { refuse: 1005 }, holder: MATTRESS },
])('when the server $server the main monitor is $holder', async ({ fault, holder }) => {
  const world = openWorld()
  await signIn(world)
  await soon(Promise.all([updateDeviceList(), getSceneInfo()]))
  const mattress = useRoot().getDevice(MATTRESS)
  if (fault) world.faults.set('/pro/account/device/unbind', fault)
  const answer = mattress && (await soon(unbindDevice(mattress)))
  expect(answer?.ok).toBe(holder === MONITOR)
  // The new roles may reach the server after the answer has come, and its record is read below.
  await soon(Promise.resolve())
  expect(getSleepAidAndMonitorDevice().monitor.deviceType).toBe(holder)
  expect(useRoot().hasDevice(MATTRESS)).toBe(holder === MATTRESS)
  expect(localStorage.getItem('user_device_list')?.includes('R600')).toBe(holder === MATTRESS)
  const { devices } = world.server.scenes.record(1001).sceneBase
  expect(devices.find(({ deviceRole }) => deviceRole === 'monitor')?.deviceType).toBe(holder)
})

test.each([
  ['devices', '/pro/account/device/info'],
  ['firmware offers', '/pro/version/h5DevcieVersion/get'],
])('a removed device doesn’t come back with %s that were requested before', async (_, path) => {
  const world = openWorld()
  await signIn(world)
  await soon(updateDeviceList())
  // The first request to this path takes two seconds and the removal starts after one. A late list
  // is outdated by then, and late offers are only added to devices still in the store.
  world.faults.set(path, { late: 2000 }, 1)
  const refreshing = refreshBoundDeviceList()
  await pass(1000)
  const mattress = useRoot().getDevice(MATTRESS)
  if (mattress) await soon(unbindDevice(mattress))
  await soon(refreshing, 3000)
  expect([MATTRESS, MONITOR].map(useRoot().hasDevice)).toEqual([false, true])
})
