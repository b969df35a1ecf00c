/*
 * Takes one battery device through an empty battery, a restart from saved memory and a recharge,
 * checking its power and its card's text.
 */
import { expect, test } from 'vitest'
import { openWorld } from '../../tests/world'
import { createWorld } from '../world'

test('an empty battery switches a device off until it is charged, also after a restart of the world', () => {
  const world = openWorld()
  const pillow = world.devices.add('W540A')
  pillow.charge(0)
  pillow.plugIn()
  expect(pillow.state.powered).toBe(false)

  // The clone gives the second world its own state objects, so charging `same` later leaves
  // `pillow` as it was.
  const { devices, things } = createWorld(undefined, structuredClone(world.memory))
  const same = devices.find(pillow.state.deviceName)
  expect(same.state).toEqual(pillow.state)
  const thing = things.find(({ name }) => name === same.name)
  expect(thing?.state?.()).toBe('not bound: switched off')
  same.charge(50)
  expect(same.state.powered).toBe(true)
  expect(thing?.state?.()).not.toBe('switched off')
})
