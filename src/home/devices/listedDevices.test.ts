/*
 * Checks the order of the device tab and the mark on the main monitor. The helper puts the devices
 * in the store and turns each entry into its id, with “main” behind a marked one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { createAppRouter } from '../../app/router'
import { useRoot } from '../../store/root'
import { listedDevices } from './listedDevices'

const mattress = { deviceId: '38', deviceType: 38, deviceName: 'R600000000038', createTime: '2025-01-20 10:00:00' }
const pillow = { deviceId: '46', deviceType: 46, deviceName: 'W540A00000046', createTime: '2025-02-08 18:30:00' }
const lamp = { deviceId: '41', deviceType: 41, deviceName: 'QL46A00000041', createTime: '2025-01-31 09:00:00' }

const list = (...devices: (typeof lamp)[]) => {
  useRoot().deviceList = devices
  return listedDevices(devices).map(({ device, isMainMonitor }) => device.deviceId + (isMainMonitor ? ' main' : ''))
}

beforeEach(() => {
  const devices = [{ deviceRole: 'monitor', deviceType: '38' }]
  // The scene holds the type as text, the device records as a number.
  localStorage.setItem('sleep_scene_info', JSON.stringify({ sceneBase: { devices } }))
  setActivePinia(createPinia())
  createAppRouter()
})

test('devices are listed newest first, with a mark on the main one of several monitors', () => {
  expect(list(mattress, pillow, lamp)).toEqual(['46', '41', '38 main'])
  // Without the pillow the mattress has no rival, so it gets no mark.
  expect(list(mattress, lamp)).toEqual(['41', '38'])
})
