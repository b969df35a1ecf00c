/*
 * Checks what a log-out and the deletion of an account remove from the phone, and what they leave.
 * The tests sign in to a simulated world, fill the store, the launch values, the notifications or
 * the storage, and then call logOut or forgetAccount. A log-out takes effect without being
 * awaited, so several checks follow it at once, while others let time pass to catch late answers
 * and reconnects.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { openWorld, pass, signIn } from '../../../tests/world'
import { controlsOf, loadFamilies } from '../../devices/capabilities/controlsOf'
import { hasLoggedOut } from '../../people/formerUser'
import { refreshFriends } from '../../people/friends'
import { saveReminder } from '../../people/sleepReminder'
import { launch } from '../../platform/launch'
import { wifiPasswords } from '../../platform/storage/wifiPasswords'
import type { Reading } from '../../store/reading'
import { useRoot } from '../../store/root'
import { forgetAccount, logOut } from './logOut'

// Both functions end by going to the start page, which the mocked module keeps from happening
// here.
vi.mock('../../ui/navigation')

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }

test('a log-out closes all connections to devices, also those that are reconnecting, and deletes their live data', async () => {
  const world = openWorld()
  await signIn(world)

  const { server } = world.devices
  const logIn = vi.spyOn(server, 'logIn')
  await loadFamilies([mattress, pad])
  for (const device of [mattress, pad]) controlsOf(device)?.link.connect()
  await pass(5000)
  expect(server.connections.size).toBe(2)

  useRoot().realtimeData = { deviceId: mattress.deviceId, side: 0, at: Date.now(), reading: {} as Reading }
  // Closing the pad's connection from the server's side puts it in the state of reconnecting when
  // the log-out comes.
  server.closeNode(world.devices.find(pad.deviceName))
  logOut()
  expect(server.connections.size).toBe(0)
  expect(useRoot().realtimeData).toBeUndefined()
  await pass(60_000)
  // One log-in for each of the two devices. A third would be a reconnect after the log-out.
  expect(logIn).toHaveBeenCalledTimes(2)
})

test('a log-out also deletes the login with which the phone opened the page', async () => {
  await signIn(openWorld())
  Object.assign(launch, { language: 'de', sid: 'S1', userId: '1001' })
  logOut()
  // The language belongs to the phone and not to the login, so it stays.
  expect([launch.language, launch.sid, launch.userId]).toEqual(['de', undefined, undefined])
})

test('the next person doesn’t find the name and password that somebody has typed before “Forgot Password”', async () => {
  const { findPassword } = await signIn(openWorld())
  Object.assign(findPassword, { user: 'ben@example.com', password: 'starlight2' })
  logOut()
  expect(useRoot().findPassword).toEqual({ user: '', password: '' })
})

test('a list of friends that arrives after the log-out is dropped', async () => {
  await signIn(openWorld())
  // The answer is still outstanding at the log-out and arrives during the second that follows.
  refreshFriends()
  logOut()
  await pass(1000)
  expect(useRoot().friendList).toEqual([])
})

test('the next account does not get the push settings of the last one', async () => {
  const store = await signIn(openWorld())
  store.sleepPushStatus = { pushFlag: 0 }
  store.friendPushStatus = { pushFriendFlag: 0 }
  logOut()
  // A new Pinia starts without the old store's state, so a 0 could come back only from values kept
  // outside it. Both flags must be back at 1.
  setActivePinia(createPinia())
  expect([useRoot().sleepPushStatus, useRoot().friendPushStatus]).toEqual([{ pushFlag: 1 }, { pushFriendFlag: 1 }])
})

test('a log-out removes the bedtime notifications, and the next log-in is sent without the old user id', async () => {
  const world = openWorld('2024-03-08T20:00:00')
  const store = await signIn(world)
  store.header['S-userId'] = '1001'
  // The world starts at 20:00, so the reminder for 22:00 is still ahead and its notification is
  // waiting.
  saveReminder(true, { hour: 22, minute: 0 })
  await pass(1000)
  // The notification must exist first, or the empty list after the log-out would prove nothing.
  expect(world.phone.notices).toHaveLength(1)
  logOut()
  expect([world.phone.notices, store.header['S-userId']]).toEqual([[], ''])
})

test('deleting the account deletes all its data on the phone, also the Wi-Fi passwords', async () => {
  const world = openWorld('2024-03-08T20:00:00')
  const store = await signIn(world)
  store.UPDATE_USER_ACCOUNT({ lastUser: 'anna@example.com', password: 'moonlight1' })
  localStorage.setItem('agree_license', '1')
  localStorage.setItem('newReport_1001_38000001', '1709884173')
  localStorage.setItem('sleep_scene_info', '{"sceneBase":{"devices":[{"deviceId":"38000001"}]}}')
  wifiPasswords.keep('Guests', 'welcome1')
  // Stored by an earlier version of the app.
  Object.assign(world.phone.memory.secure, { Home_pwd: 'goodnight', Cabin_pwd: 'woodpecker' })
  // Only Cabin is known from a device. Home has no device that names it, and its password must go
  // as well.
  store.deviceList = [{ ...pad, wifiName: 'Cabin' }]
  await pass(100)
  forgetAccount()
  await pass(100)
  expect(world.phone.memory.secure).toEqual({})
  // Searches keys and values alike, since user and device ids are also part of key names such as
  // the one of the report.
  expect(JSON.stringify({ ...localStorage })).not.toMatch(/anna|1001|38000001|Guests|1709884173/)
  // Unlike a log-out, the deletion doesn't offer the login name again. The consent and the mark of
  // a former user are among the kept keys.
  expect([store.userAccount.lastUser, localStorage.agree_license, hasLoggedOut()]).toEqual(['', '1', true])
})
