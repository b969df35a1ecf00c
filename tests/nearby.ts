import { createPinia, setActivePinia } from 'pinia'
import { vi } from 'vitest'
import type { Keeper } from '../sim/devices/monitors/keeper'
import { identityOf, type Kind } from '../sim/models'
import type { World } from '../sim/world'
import type { Monitor, NightEnd } from '../src/devices/capabilities/monitor'
import type { BoundDevice } from '../src/devices/kinds/boundDevice'
import { pass, signIn, soon } from './world'

/** For unit tests: a user with a monitor that only a phone nearby can reach. */

export const deviceOf = (kind: Kind): BoundDevice => {
  const { deviceId, deviceName, deviceType, deviceMac } = identityOf(kind)
  return { deviceId, deviceName, deviceType, macAddr: deviceMac }
}

export const twinOf = (world: World, { deviceName }: BoundDevice) => world.devices.find<Keeper>(deviceName)

/** Whoever was there before has closed the app. */
export async function openApp(world: World, userId?: number) {
  vi.resetModules()
  setActivePinia(createPinia())
  world.phone.openPage(window)
  window.tallorbase = world.kit.openPage()
  const root = await signIn(world, userId)
  root.bleEnable = true
  return root
}

/** The road to a monitor. It is connected after that, if nothing stands in the way. */
export async function connect(monitor: BoundDevice): Promise<Monitor> {
  const { controlsOf, loadFamilies } = await import('../src/devices/capabilities/controlsOf')
  await loadFamilies([monitor])
  const road = controlsOf(monitor)?.monitor as Monitor
  road.link.connect()
  await pass(5000)
  return road
}

/** Brings its nights to the server, as a tap on "Sync" does. */
export async function bring(road: Monitor): Promise<NightEnd> {
  const { Attempt } = await import('../src/devices/attempt')
  return soon(road.bringNights(new Attempt(), 0), 5 * 60_000)
}

const startsOf = (world: World, monitor: BoundDevice) =>
  twinOf(world, monitor)
    .stored()
    .map(({ summary }) => `${monitor.deviceId} ${summary.startTime}`)
    .sort()

/** How often each night that a monitor has kept came to the server. */
export const arrivalsOf = (world: World, monitor: BoundDevice) =>
  startsOf(world, monitor).map((night) => world.server.nights.arrivals.filter((arrived) => arrived === night).length)
