import type { Monitor } from '../sim/devices/monitors/monitor'
import type { Fault } from '../sim/faults'
import type { Kind } from '../sim/models'
import type { World } from '../sim/world'
import { commonCallWhenLogin } from '../src/devices/bound/loadDevices'
import { roleEntry, storeScene } from '../src/devices/scene/roles'
import { go } from '../src/ui/navigation'
import { openScreens } from './app'
import { deviceOf } from './nearby'
import { passHours, signIn, soon } from './world'

// For unit tests of the home page: a user with one monitor.

/** Has no devices yet. */
export const NOAH = 1005
/** Gets the monitor, or a side of it. */
export const CHLOE = 1004

/** Noah gets this monitor, and opens the app. */
export async function sleepOn(world: World, kind: Kind, deviceVersion = '2.00') {
  // The test before may have left the page in the background.
  world.phone.foreground()
  const device = deviceOf(kind)
  world.server.devices.bind(NOAH, { ...device, deviceVersion })
  world.server.scenes.setRole(NOAH, 'monitor', device)
  const root = await signIn(world, NOAH)
  root.bleEnable = true
  await soon(commonCallWhenLogin())
  await openScreens()
  return world.devices.find<Monitor>(device.deviceName)
}

/** Noah opens the app after some hours of sleep, on a phone that knows his monitor. `fault`: of the server. */
export async function openAfter(hours: number, world: World, kind: Kind, fault?: Fault) {
  const device = deviceOf(kind)
  world.phone.foreground()
  world.server.devices.bind(NOAH, { ...device, deviceVersion: '2.00', createTime: '2024-01-20 10:00:00' })
  world.server.scenes.setRole(NOAH, 'monitor', device)
  const monitor = world.devices.find<Monitor>(device.deviceName)
  monitor.move('asleep')
  await passHours(hours)
  const root = await signIn(world, NOAH)
  root.bleEnable = true
  root.deviceList = world.server.devices.of(NOAH)
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(device, 'monitor')] } })
  if (fault) for (const path of world.faults.names) if (path.startsWith('/')) world.faults.set(path, fault)
  commonCallWhenLogin()
  await openScreens()
  await go('/index')
  return monitor
}

/** Another user adds the monitor to their account. */
export function takeOver({ server }: World, { state: { deviceId, deviceType, deviceName } }: Monitor) {
  server.devices.bind(CHLOE, { deviceId, deviceType, deviceName, deviceVersion: '2.00', leftRight: 0 })
}

/** Noah and Chloe, who share this bed, swap their sides on another phone. */
export function swapSides({ server }: World, deviceId: string) {
  for (const user of [NOAH, CHLOE]) {
    const { device } = server.devices.own(user, deviceId)
    device.leftRight = 1 - device.leftRight
  }
}

export function tap(answer: string) {
  const buttons = [...document.querySelectorAll<HTMLElement>('button')]
  buttons.find(({ textContent }) => textContent?.trim() === answer)?.click()
}

/** The heart rate that the user sees. */
export const heartRate = () => document.body.textContent?.match(/\d+(?=BPM)/)?.[0]
