/*
 * Runs firmware updates of a simulated pillow through the real screens, under conditions that
 * delay or prevent them: a pillow out of reach, Bluetooth switched off, a locked phone. The tests
 * let simulated hours pass, then compare what the user reads with what the pillow was sent. The
 * recurring rule is that an update which comes too late must not start by itself.
 */
import { beforeEach, expect, test } from 'vitest'
import type { BluetoothMonitor } from '../../../sim/devices/monitors/bluetoothMonitor'
import type { World } from '../../../sim/world'
import { openScreens } from '../../../tests/app'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import { commonCallWhenLogin } from '../../devices/bound/loadDevices'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../../platform/time/units'
import { go } from '../../ui/navigation'
import './DeviceUpgrade.vue'

const PILLOW = 'W35TH00000083'

let world: World
let pillow: BluetoothMonitor

const says = () => document.body.textContent ?? ''
function tap(name: string) {
  const buttons = [...document.querySelectorAll('button')]
  // A button that isn't there is passed over silently, so a missing one shows only in the
  // expectations that follow.
  buttons.find(({ textContent }) => textContent?.trim() === name)?.click()
}

beforeEach(async () => {
  world = openWorld('2024-03-08T22:30:00')
  await signIn(world, world.server.accounts.named('nina@example.com')?.userId)
  await openScreens()
  await soon(commonCallWhenLogin())
  pillow = world.devices.find(PILLOW)
})

const switchBluetooth = (bluetooth: boolean) => {
  world.phone.allowsBluetooth = bluetooth
  world.phone.change({ bluetooth })
}

test('after an update has failed in the evening, “Retry” only interrupts the night with a new consent', async () => {
  pillow.carry(false)
  await go('/bledeviceupgrade', { deviceType: pillow.deviceType })
  await pass(MS_PER_MINUTE)
  expect(says()).toContain('Firmware Update Failed')
  pillow.move('asleep')
  await pass(4 * MS_PER_HOUR)
  pillow.carry(true)
  // It doesn't always connect at once.
  world.faults.set(`${PILLOW}.connectDevice`, { late: 8000 })
  tap('Retry')
  await pass(MS_PER_MINUTE)
  expect(says()).toContain('Firmware upgrading will interrupt the monitoring')
  await pass(MS_PER_HOUR)
  // An hour without an answer to the question must leave the recording running; only the
  // confirmation may interrupt it.
  expect(pillow.state.sides[0].collectingSince).toBeTruthy()
  await tap('confirm')
  await pass(5 * MS_PER_MINUTE)
  expect(says()).toContain('Firmware Update Complete')
})

const isAsked = () => Boolean(document.querySelector('[role=dialog]'))
/**
 * True once the pillow has received at least one operation whose name starts with this prefix,
 * whatever the screen says.
 */
const isSent = () => pillow.sent.some(({ operation }) => operation.startsWith('sendU'))

// A short delay is waited out and the update then completes. After four hours the try has failed,
// and Bluetooth coming back must not revive it. No dialog is open at the end of either case.
test.each([
  ['two minutes', 'Complete', 2 * MS_PER_MINUTE, true],
  ['four hours', 'Failed', 4 * MS_PER_HOUR, false],
])('Bluetooth comes on %s after the tap: “Firmware Update %s”', async (_, end, delay, begins) => {
  switchBluetooth(false)
  await go('/bledeviceupgrade', { deviceType: pillow.deviceType })
  await pass(delay)
  switchBluetooth(true)
  await pass(3 * MS_PER_MINUTE)
  expect([says().includes(`Firmware Update ${end}`), isSent(), isAsked()]).toEqual([true, begins, false])
})

test('an update in a phone that is locked right after the tap ends with “Retry”', async () => {
  await go('/bledeviceupgrade', { deviceType: pillow.deviceType })
  world.phone.lock(true)
  await pass(3 * MS_PER_HOUR)
  world.phone.foreground()
  await pass(2 * MS_PER_MINUTE)
  // Back in the foreground, the user has to decide anew: nothing may have been sent in the
  // meantime.
  expect([says().includes('Retry'), isSent()]).toEqual([true, false])
})
