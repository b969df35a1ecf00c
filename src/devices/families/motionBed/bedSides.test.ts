/*
 * Runs a simulated motion bed through the opened app and compares what the controls tell with what
 * was done to the bed. Live rates arrive by a callback, while the sensor state is a reactive value
 * read after some time has passed.
 */
import { expect, test } from 'vitest'
import type { Bed } from '../../../../sim/devices/monitors/bed'
import { connect, deviceOf, openApp } from '../../../../tests/nearby'
import { openWorld, pass } from '../../../../tests/world'
import type { Reading } from '../../../store/reading'

test('the motion bed has live rates for each side, and the state of its sensors, also after a lost connection', async () => {
  const world = openWorld('2024-03-08T21:00:00')
  const omar = world.server.accounts.named('omar@example.com')
  await openApp(world, omar?.userId)
  const controls = await connect(deviceOf('FJR350'))
  const bed = world.devices.find<Bed>('FJR0000000058')
  const heard: Reading[] = []
  controls.followLive(0, (reading) => heard.push(reading))
  bed.move('asleep')
  await pass(12_000)
  expect(heard.at(-1)).toMatchObject({ heartRate: expect.any(Number), status: 0 })

  const well = { isBroken: false, isDeaf: false }
  expect(controls.sideStates?.value).toEqual([well, well])
  // Each call touches another side and another flag, so swapped sides would show: side 1 becomes
  // broken, side 0 deaf.
  bed.plugSensor(1, false)
  bed.deafen(0, true)
  await pass(100)
  expect(controls.sideStates?.value).toEqual([
    { isBroken: false, isDeaf: true },
    { isBroken: true, isDeaf: false },
  ])
  // An equal count after five lost connections shows that reconnecting doesn't pile up listeners.
  const before = world.kit.held().listeners
  for (let time = 0; time < 5; time++) {
    bed.pullPlug()
    await pass(20_000)
    bed.plugIn()
    await pass(60_000)
  }
  expect(controls.link.state).toBe('connected')
  expect(world.kit.held().listeners).toBe(before)
})
