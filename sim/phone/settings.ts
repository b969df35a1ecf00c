/*
 * Answers the page's questions about the phone's settings, permissions and secure store, mostly
 * straight from the `Phone` object. Requests that open a settings screen send the app to the
 * background through `leave`. Changes of a switch go through `change`, which also notifies the
 * page and the device kit.
 */
import { FAILED, Refused, SWITCHED_OFF } from '../faults'
import type { Phone } from './phone'
import type { SomeAnswers } from './topics'

/** The user's answer is kept until it is changed in the settings. */
const permission = (name: string) => (_: unknown, phone: Phone) => ({
  permissions: [name],
  grantResults: [phone.refusedPermissions.has(name) ? -1 : 0],
})

/** How long Bluetooth takes to switch on, in milliseconds. */
const SWITCH_ON_TIME = 300

export const settings = {
  'other/timeMode': (_, phone) => ({ mode: Number(phone.switches.hours24) }),
  'system/getVolume': (_, phone) => ({ volume: phone.switches.volume }),
  'ble/enable': (_, phone) => {
    if (!phone.allowsBluetooth) throw new Refused(FAILED)
    // The request is answered before Bluetooth is on: until 300 ms have passed, `ble/status` can
    // still give 0. A subscribed page hears of the change through `ble/statusChanged`.
    phone.world.clock.setTimeout(() => phone.change({ bluetooth: true }), SWITCH_ON_TIME)
  },
  'ble/status': (_, phone) => ({ status: Number(phone.switches.bluetooth) }),
  'ble/disconnect': ({ deviceName }, phone) => phone.world.devices.radio(deviceName)?.drop(),
  'ble/deviceConnectStatus': ({ deviceName }, phone) => ({
    status: phone.world.devices.radio(deviceName)?.linked ? 0 : 2,
  }),
  /** No simulated device takes messages from the phone itself. The device kit sends them. */
  'ble/sendMsg': () => {
    throw new Refused(FAILED)
  },
  'location/status': (_, phone) => ({ enable: phone.switches.location }),
  'other/locationSetting': (_, phone) => phone.leave('location settings'),
  'other/openSystemBleSetting': (_, phone) => phone.leave('Bluetooth settings'),
  'other/appDetail': (_, phone) => phone.leave('app settings'),
  'system/requestApiLevel': () => ({ apiLevel: 34 }),
  'system/requestBlePermission': permission('BLUETOOTH_CONNECT'),
  'system/requestLocationPermission': permission('ACCESS_FINE_LOCATION'),
  'push/enable': (_, phone) => ({ enable: Number(phone.switches.notifications) }),
  'push/setAlias': (alias, phone) => {
    if (!phone.reachesInternet) throw new Refused(SWITCHED_OFF)
    // The phone finds the signed-in user by this alias and drops push messages for any other user
    // id, so a refused request leaves the earlier user in place.
    phone.alias = alias
  },
  'imageRes/permission': (_, phone) => ({ permission: phone.refusedPermissions.has('CAMERA') ? 0 : 1 }),
  'imageRes/get': (_, phone) => {
    // Cancelling gives status 0 and keeps the picture chosen earlier, which `network/updateFile`
    // would still upload.
    if (phone.nextPicture) phone.picture = phone.nextPicture
    return { status: Number(Boolean(phone.nextPicture)) }
  },
  'data/logConfig': () => undefined,
  'secure/set': ({ key, value }, phone) => {
    phone.memory.secure[key] = value
  },
  'secure/get': ({ key }, phone) => ({ value: phone.memory.secure[key] ?? '' }),
  'secure/remove': ({ key }, phone) => {
    delete phone.memory.secure[key]
  },
} satisfies SomeAnswers
