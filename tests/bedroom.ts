/*
 * Sets up the whole app for unit tests of the lamps' screens, with a simulated world behind it.
 * `openBedroom` comes first: it creates the world that `twin` reads from and mounts the app. After
 * that, `open` and `tap` act on the page and let simulated time pass, so that answers have arrived
 * when a test looks at the text, the path or the switches.
 */
import type { ClockLamp } from '../sim/devices/lamps/clockLamp'
import type { Kind } from '../sim/models'
import type { World } from '../sim/world'
import type { Controls } from '../src/devices/capabilities/controls'
import { controlsOf, loadFamilies } from '../src/devices/capabilities/controlsOf'
import { go } from '../src/ui/navigation'
import { openScreens, router } from './app'
import { deviceOf } from './nearby'
import { openWorld, pass, signIn } from './world'

// Loads the pages at once. When the router asks for one of them later, it is already there, and no
// test has to wait for the import.
import.meta.glob('../src/control/*/*Page.vue', { eager: true })

// For unit tests: Anna is logged in and has a lamp of each family.

const ANNA = 1001

/** The address of each lamp's first tab. */
export const home: Partial<Record<Kind, string>> = {
  QL461A: '/ql461Index/id?tab=',
  VEY2_B: '/ql438BIndex/',
  VEY_RVB: '/rv22605Index/',
  TD650W: '/td650wIndex/',
  TD640B: '/td640bIndex/',
  VEY_RVB_7: '/rv22607Index/',
}
/**
 * Taken from `home`, so a lamp that gets an address there is also put into the bedroom.
 */
export const lamps = Object.keys(home) as Kind[]

let world: World

export async function openBedroom(more: Kind[] = []): Promise<World> {
  world = openWorld('2024-03-08T21:00:00')
  const root = await signIn(world, ANNA)
  root.bleEnable = true
  root.deviceList = [...lamps, ...more].map(deviceOf)
  await loadFamilies(root.deviceList)
  const { devices } = world.server
  for (const device of root.deviceList) {
    // The server may know a device of this user already; only the others are bound, so that none
    // is bound twice.
    const isOwn = devices.of(ANNA).some(({ deviceId }) => deviceId === device.deviceId)
    if (!isOwn) devices.bind(ANNA, { ...device, deviceVersion: '1.05' })
  }
  await openScreens()
  return world
}

export const twin = (kind: Kind) => world.devices.find<ClockLamp>(deviceOf(kind).deviceName)
export const controls = (kind: Kind) => controlsOf(deviceOf(kind)) as Controls

/** Opens a screen of a lamp. `path`: with its tab, as in `home`. */
export async function open(kind: Kind, path: string, beside = {}, soon = 8000) {
  // "/ql461Index/id?tab=2" becomes the screen "/ql461Index/id" and the tab "2". An address without
  // "?tab=" stays whole, and `tab` is undefined.
  const [screen, tab] = path.split('?tab=')
  await go(screen, { deviceType: deviceOf(kind).deviceType, tab, ...beside })
  await pass(soon)
}

export const says = () => document.body.textContent ?? ''
export const path = () => router.currentRoute.value.path

/**
 * Looks for the exact label or the exact trimmed text and takes the first match. A name that no
 * button has makes `tap` throw, which ends the test there.
 */
export const find = (name: string) =>
  [...document.querySelectorAll('button')].find(
    (button) => button.getAttribute('aria-label') === name || button.textContent?.trim() === name,
  ) as HTMLElement

export async function tap(name: string, soon = 1000) {
  find(name).click()
  await pass(soon)
}

export const isOn = (name: string) => find(name).getAttribute('aria-checked') === 'true'
