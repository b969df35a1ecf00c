/*
 * Plays taps on a simulated phone that is locked soon afterwards, and checks that work the user
 * has left behind doesn't go on hours later with something final. For each lock a tap from `taps`
 * starts the work in a new world and the clock runs on. The names of the final messages sent
 * shortly after the lock are then compared with those after the return.
 */
import { expect, test } from 'vitest'
import type { Kind } from '../../sim/models'
import { offer } from '../../sim/server/firmware'
import type { World } from '../../sim/world'
import { deviceOf, give, openApp, twinOf } from '../../tests/nearby'
import { openWorld, pass, passHours } from '../../tests/world'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../platform/time/units'

/** Messages that can't be undone. */
const FINAL =
  /device\/bind$|\.(wifiConfig|updateFireware|sendUp(dateSummery|gradeSummary|gradeInfo)|sendDataByTraditionalBT|retSystemInfo|stopCollect|setCollectStatus|changeMonitorState)$/

let world: World

async function open(kind: Kind) {
  const device = deviceOf(kind)
  const { controlsOf, loadFamilies } = await import('./capabilities/controlsOf')
  await loadFamilies([device])
  const { Attempt } = await import('./attempt')
  const controls = controlsOf(device)
  if (!controls) throw new Error(`the app can't control a ${kind}`)
  return { device, controls, attempt: new Attempt() }
}

/**
 * Each entry returns once the work has begun and doesn't await its end, so that the lock can fall
 * into the middle of it.
 */
const taps = {
  async update(kind: Kind) {
    const { device, controls, attempt } = await open(kind)
    controls.firmware?.(attempt, offer(device.deviceType, { version: '9.00', text: '' }))
  },
  async reset(kind: Kind) {
    const { controls, attempt } = await open(kind)
    controls.link.connect().then(() => controls.reset?.(attempt.isInTime))
  },
  async sync(kind: Kind) {
    const { controls, attempt } = await open(kind)
    controls.monitor?.bringNights(attempt, 0)
  },
  async add(kind: Kind) {
    const { device, attempt } = await open(kind)
    const { addNearbyDevice } = await import('./onboarding/addNearbyDevice')
    const { readNewDevice } = await import('./onboarding/newDevice')
    const { onboardingOf } = await import('./onboarding/onboarding')
    await onboardingOf(device.deviceType)
    const found = twinOf(world, device).radio.advertise()
    if (found) addNearbyDevice(attempt, readNewDevice(found), () => {})
  },
  async 'connect to the Wi-Fi'(kind: Kind) {
    const { device, attempt } = await open(kind)
    const { wifiJoiner } = await import('./onboarding/joinWifi')
    const { onboardingOf } = await import('./onboarding/onboarding')
    await onboardingOf(device.deviceType)
    wifiJoiner(device.deviceType, device, world.devices.networks[0]).join(attempt)
  },
}

/** Milliseconds between the tap and the lock, and whether messages are lost then. */
const locks: [number, boolean][] = [
  [0, false],
  [0, true],
  [1000, false],
  [4000, false],
]

test.each<[keyof typeof taps, Kind]>([
  ['update', 'R600'],
  ['update', 'W540A'],
  ['update', 'TULME2T'],
  ['update', 'VEY_RVB'],
  ['reset', 'VEY_RVB'],
  ['sync', 'W540A'],
  ['sync', 'TULME2T'],
  ['add', 'TD640B'],
  ['connect to the Wi-Fi', 'K650TVS3'],
])('the phone is locked right after the tap “%s”: three hours later the %s gets nothing of it', async (tap, kind) => {
  for (const [delay, loses] of locks) {
    world = openWorld('2024-03-08T21:31:00')
    const device = deviceOf(kind)
    // For `add` the device must still be new to the user, so it is only given in the other cases.
    if (tap !== 'add') give(world, [device])
    await openApp(world)
    twinOf(world, device).move?.('asleep')
    await pass(MS_PER_HOUR)
    await taps[tap](kind)
    await pass(delay)
    world.phone.lock(loses)
    // What needs none of the page's timers may still be sent now.
    await pass(MS_PER_MINUTE)
    const sent = () => [...world.faults.messages.keys()].filter((name) => FINAL.test(name))
    // Taken a minute after the lock: what was sent until then is allowed. The names are the keys
    // of a map, so each occurs once, however often it was sent.
    const before = sent()
    await passHours(3)
    world.phone.foreground()
    // Timers that stood still during the lock can run again now. Five minutes give them the chance
    // to send something too late.
    await pass(5 * MS_PER_MINUTE)
    // The delay and the loss stand on both sides so that a failure shows which of the locks caused
    // it.
    expect([delay, loses, sent()]).toEqual([delay, loses, before])
  }
})
