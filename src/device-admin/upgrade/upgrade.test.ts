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

test.each([
  ['Bluetooth comes on', () => switchBluetooth(false), () => switchBluetooth(true)],
  ['the user taps "Retry"', () => pillow.carry(false), () => tap('Retry')],
])(
  'after an update has failed in the evening, the night is only interrupted with a new consent: %s',
  async (_, fail, retry) => {
    fail()
    await go('/bledeviceupgrade', { deviceType: pillow.deviceType })
    await pass(MS_PER_MINUTE)
    expect(says()).toContain('Firmware Update Failed')
    pillow.move('asleep')
    await pass(4 * MS_PER_HOUR)
    pillow.carry(true)
    // It doesn't always connect at once.
    world.faults.set(`${PILLOW}.connectDevice`, { late: 8000 })
    retry()
    await pass(MS_PER_MINUTE)
    expect(says()).toContain('Firmware upgrading will interrupt the monitoring')
    await pass(MS_PER_HOUR)
    expect(pillow.state.sides[0].collectingSince).toBeTruthy()
    await tap('confirm')
    await pass(5 * MS_PER_MINUTE)
    expect(says()).toContain('Firmware Update Complete')
  },
)

test('an update doesn’t begin by itself when the pillow doesn’t tell whether it records', async () => {
  switchBluetooth(false)
  await go('/bledeviceupgrade', { deviceType: pillow.deviceType })
  await pass(MS_PER_MINUTE)
  pillow.move('asleep')
  await pass(4 * MS_PER_HOUR)
  world.faults.set(`${PILLOW}.connectDevice`, { refuse: 1 }, 1)
  switchBluetooth(true)
  await pass(MS_PER_HOUR)
  expect(says()).toContain('Firmware Update Failed')
  expect(pillow.sent.filter(({ operation }) => operation.startsWith('sendU'))).toEqual([])
})
