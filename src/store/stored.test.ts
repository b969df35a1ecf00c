/*
 * Checks what the store writes to local storage and what the next launch makes of it. A launch is
 * simulated by a new Pinia: `useRoot` then builds its state again from storage, which survives,
 * while everything kept only in memory is lost. Storage is cleared before each test, so each first
 * launch starts from the defaults.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { local } from '../platform/storage/local'
import { useRoot } from './root'

function nextLaunch() {
  setActivePinia(createPinia())
  return useRoot()
}

beforeEach(() => localStorage.clear())

test('a change is stored at once, with the other fields', () => {
  const { user } = nextLaunch()
  Object.assign(user, { userId: '1001', nickname: 'Anna' })
  // Nothing is awaited before storage is read, because the watchers run synchronously. With Vue's
  // default timing the old name would still be there.
  user.nickname = 'Ann'
  expect(local.get('user')).toMatchObject({ userId: '1001', nickname: 'Ann', email: '' })
  expect(nextLaunch().user.nickname).toBe('Ann')
})

test('a device is stored without its firmware offer, which is loaded again', () => {
  const lamp = { deviceId: '41', deviceName: 'QL461A000041', deviceType: 41 }
  const root = nextLaunch()
  root.deviceList = [{ ...lamp, upgradeInfo: { devVer: '1.9' } } as BoundDevice]
  // Name and type find the device in the list, and only then is the new version merged into it.
  // The offer stays in the running state but is left out of the stored copy.
  root.UPDATE_DEVICE({ ...lamp, deviceVersion: '1.8' })
  expect(nextLaunch().deviceList).toEqual([{ ...lamp, deviceVersion: '1.8' }])
})

test('the password and the state of this run are not stored', () => {
  const root = nextLaunch()
  root.userAccount = { lastUser: 'anna@example.com', userId: '1001', password: 'moonlight1' }
  root.musicInfo.progress[1] = 50
  // Compares the whole storage, so any further key would fail too. Members that haven't changed
  // since the launch aren't written, which is why only the account appears.
  expect({ ...localStorage }).toEqual({ userAccount: '{"lastUser":"anna@example.com","userId":"1001"}' })
})

test('a log-out leaves empty texts, and no later launch finds the former user', () => {
  const root = nextLaunch()
  root.user.nickname = 'Anna'
  // Stored as 1. The log-out must replace that, or the next launch would read false again.
  root.musicLoops = false
  root.clearUser()
  // Resetting the state first stores the default values, so these texts are empty only because
  // `clearUser` empties the storage afterwards.
  expect({ ...localStorage }).toMatchObject({ user: '', musicMode: '', user_device_list: '' })
  expect([root.user.nickname, root.musicLoops]).toEqual(['', true])
  expect([nextLaunch().user.nickname, nextLaunch().musicLoops]).toEqual(['', true])
})

test.each([
  ['{"heightType":"2"}', { heightType: '2', weightType: '1' }],
  ['{"heightType":2,"weightType":null}', { heightType: '2', weightType: '1' }],
  ['null', { heightType: '1', weightType: '1' }],
  // As a log-out leaves it.
  ['', { heightType: '1', weightType: '1' }],
])('a record stored as "%s" starts as %o', (stored, record) => {
  localStorage.setItem('userExt', stored)
  // The same texts serve as a broken list: neither an object, null nor an empty text is a list, so
  // no friends are restored.
  localStorage.setItem('friendList', stored)
  expect(nextLaunch().userExt).toMatchObject(record)
  expect(nextLaunch().friendList).toEqual([])
})

test('a list keeps its readable entries', () => {
  localStorage.setItem('user_device_list', '[null,{"deviceId":38,"deviceType":"38"},{"deviceId":""},7]')
  expect(nextLaunch().deviceList).toEqual([{ deviceId: '38', deviceName: '', deviceType: 38 }])
})
