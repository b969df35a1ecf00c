import { createPinia, setActivePinia } from 'pinia'
import { vi } from 'vitest'
import type { BluetoothMonitor } from '../sim/devices/monitors/bluetoothMonitor'
import { identityOf, type Kind } from '../sim/models'
import type { World } from '../sim/world'
import type { Monitor, NightEnd } from '../src/devices/capabilities/monitor'
import type { BoundDevice } from '../src/platform/server/deviceRecords'
import { pass, signIn, soon } from './world'

// For unit tests: a user with a Bluetooth monitor.

export const deviceOf = (kind: Kind): BoundDevice => {
  const { deviceId, deviceName, deviceType, deviceMac } = identityOf(kind)
  return { deviceId, deviceName, deviceType, macAddr: deviceMac }
}

export const twinOf = (world: World, { deviceName }: BoundDevice) => world.devices.find<BluetoothMonitor>(deviceName)

/** A user has had these devices for long, by default Anna. */
export function give({ server }: World, devices: BoundDevice[], userId = 1001) {
  for (const { macAddr: _, ...device } of devices) {
    if (server.devices.of(userId).some(({ deviceId }) => deviceId === device.deviceId)) continue
    server.devices.bind(userId, { ...device, deviceVersion: '1.0', createTime: '2023-01-20 10:00:00' })
  }
}

/** Opens the app anew, without any state of an earlier test. */
export async function openApp(world: World, userId?: number) {
  vi.resetModules()
  setActivePinia(createPinia())
  world.phone.openPage(window)
  window.tallorbase = world.kit.openPage()
  const root = await signIn(world, userId)
  root.bleEnable = true
  return root
}

/** Connects to a monitor. */
export async function connect(monitor: BoundDevice): Promise<Monitor> {
  const { controlsOf, loadFamilies } = await import('../src/devices/capabilities/controlsOf')
  await loadFamilies([monitor])
  const controls = controlsOf(monitor)?.monitor as Monitor
  controls.link.connect()
  await pass(5000)
  return controls
}

/** Syncs its nights with the server, as a tap on "Sync" does. */
export async function bring(controls: Monitor): Promise<NightEnd> {
  const { Attempt } = await import('../src/devices/attempt')
  return soon(controls.bringNights(new Attempt(), 0), 5 * 60_000)
}

const startsOf = (world: World, monitor: BoundDevice) =>
  twinOf(world, monitor)
    .stored()
    .map(({ summary }) => `${monitor.deviceId} ${summary.startTime}`)
    .sort()

/** For each night that the monitor has stored: how often it was uploaded. */
export const arrivalsOf = (world: World, monitor: BoundDevice) =>
  startsOf(world, monitor).map((night) => world.server.nights.arrivals.filter((arrived) => arrived === night).length)
