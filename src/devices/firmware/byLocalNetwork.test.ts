/*
 * Tests the upgrade of a lamp over the local network, with a simulated lamp, phone and clock.
 * `ownLamp` prepares a fresh world with one lamp in the app's store and returns `begin`, which
 * starts an attempt. The tests make requests fail or replace the lamp's progress answers, let time
 * pass, and then check the outcome and the version. Unlike in the tests of `byInternet`, `pass`
 * takes milliseconds here.
 */
import { expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import { MS_PER_MINUTE, MS_PER_SECOND } from '../../platform/time/units'

const offer = { devVer: '1.46', url: 'https://velorenta.example/23.bin', ext: '1;2;4' }
const PROGRESS = 'aromaLanApi.getUpgradeProgress'

async function ownLamp(ext: string) {
  vi.resetModules()
  const world = openWorld('2024-03-08T12:00:00')
  const root = await signIn(world)
  const lamp = world.devices.add('VEY_RVW')
  const { deviceId, deviceName, deviceType, version: deviceVersion } = lamp.state
  const device = { deviceId, deviceName, deviceType, deviceVersion, ext }
  // Puts the lamp into the store with its present version; the tests later look there for the new
  // one.
  root.ADD_DEVICE(device)
  const { byLocalNetwork } = await import('./byLocalNetwork')
  const { Attempt } = await import('../attempt')
  const begin = () => {
    const attempt = new Attempt()
    byLocalNetwork(device)(attempt, offer as never)
    return attempt
  }
  return { world, root, lamp, device, begin }
}

// The third value of a fault is the number of failures. The rows with five and six mark the limit:
// five failed requests for the progress are forgiven, the sixth ends the attempt.
test.each<[what: string, ext: string, outcome: string, fault?: [string, Fault, number?, number?], breaks?: true]>([
  ['nothing happens to a whole firmware', '1;2;3', 'succeeded'],
  ['nothing happens to a small one', '0;2;4', 'succeeded'],
  ['the lamp is upgrading already', '1;2;3', 'succeeded'],
  ['the lamp isn’t found', '1;2;3', 'failed', ['tallorTcpNative.sendMulticast', { refuse: 1 }]],
  ['the order is refused four times', '1;2;3', 'failed', ['aromaLanApi.uploadFirewareSummery', { refuse: 1 }, 4]],
  ['five requests for the progress fail', '1;2;3', 'succeeded', [PROGRESS, { refuse: 1 }, 5, 2]],
  ['six requests for the progress fail', '1;2;3', 'failed', [PROGRESS, { refuse: 1 }, 6, 2]],
  ['the lamp comes back with its old firmware', '1;2;3', 'failed', undefined, true],
])('when %s (%s) the upgrade over the local network has %s', async (what, ext, outcome, fault, breaks) => {
  const { world, root, lamp, device, begin } = await ownLamp(ext)
  lamp.state.firmware.breaks = Boolean(breaks)
  // Depends on the wording of the row: without "already" in its name, no other upgrade is started
  // first.
  if (what.includes('already')) {
    const { connectLocally } = await import('../links/localNetwork')
    const other = await soon(connectLocally(device))
    // Versions are sent in hundredths: 105 is 1.05 and 146 is 1.46.
    const order = { currenVersion: 105, newVersion: 146, updateType: 3, fileUrl: offer.url }
    other?.lamp.uploadFirewareSummery({ ...order, isInTime: () => true, handler: () => {} })
    await pass(1000)
    // Closed before the attempt begins, as the test ends by checking that no socket is held.
    other?.close()
  }
  if (fault) world.faults.set(...fault)
  const { shown } = begin()
  await pass(300_000)
  expect(shown).toMatchObject({ outcome })
  const isNew = outcome === 'succeeded'
  expect(root.getDevice(23)?.deviceVersion).toBe(isNew ? '1.46' : '1.05')
  // The server hears of the version exactly once after a success and not at all after a failure.
  // Without a request there is no entry, hence the 0.
  expect(world.faults.messages.get('/pro/account/device/version')?.times ?? 0).toBe(Number(isNew))
  expect(world.kit.held().sockets).toBe(0)
})

async function progressSlowly(world: World) {
  // From 24 to 100 in steps of 4 makes 20 answers of 45 seconds each, 15 minutes in all.
  for (let seek = 24; seek <= 100; seek += 4) {
    world.faults.set(PROGRESS, { answer: { upgradeStatus: 1, seek } })
    await pass(45 * MS_PER_SECOND)
  }
}

async function beginAgain(world: World) {
  // The fall from 60 to 5 looks like a new beginning. After it the progress climbs to 100 without
  // another fall.
  for (const seek of [60, ...Array.from({ length: 20 }, (_, step) => 5 * step + 5)]) {
    world.faults.set(PROGRESS, { answer: { upgradeStatus: 1, seek } })
    await pass(20 * MS_PER_SECOND)
  }
}

async function lock({ phone }: World) {
  phone.lock()
  await pass(5 * MS_PER_MINUTE)
  phone.foreground()
}

test.each([
  ['takes a quarter of an hour', progressSlowly],
  ['begins again when it is half done', beginAgain],
  ['ends while the phone is locked', lock],
])('an upgrade over the local network that %s has succeeded', async (_, happen) => {
  const { world, lamp, begin } = await ownLamp('1;2;3')
  const { shown } = begin()
  // Lets the upgrade get under way before anything happens to it.
  await pass(30 * MS_PER_SECOND)
  await happen(world)
  await pass(2 * MS_PER_MINUTE)
  expect([shown.outcome, lamp.state.version]).toEqual(['succeeded', '1.46'])
})

test('an upgrade over the local network that begins again and again has failed after some minutes', async () => {
  const { world, begin } = await ownLamp('1;2;3')
  const { shown } = begin()
  // Each round takes 40 seconds, so the progress swings between 10 and 40 for over 13 minutes. One
  // new beginning is forgiven in the test above, but endless ones must not keep the attempt alive.
  for (let round = 0; round < 20; round++) {
    for (const seek of [10, 40]) {
      world.faults.set(PROGRESS, { answer: { upgradeStatus: 1, seek } })
      await pass(20 * MS_PER_SECOND)
    }
  }
  expect(shown.outcome).toBe('failed')
})
