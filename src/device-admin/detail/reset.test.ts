/*
 * Drives the factory reset screen against a simulated lamp that connects late and loses answers,
 * and checks which operations reached it.
 */
import { expect, test } from 'vitest'
import { open, openBedroom, tap, twin } from '../../../tests/bedroom'
import { MS_PER_MINUTE } from '../../platform/time/units'
import './FactoryReset.vue'

test('a lamp that takes long to connect is reset all the same', async () => {
  const { faults } = await openBedroom()
  const { state, sent } = twin('VEY_RVB')
  faults.set(`${state.deviceName}.connectDevice`, { late: 9500 })
  faults.set(`${state.deviceName}.getSystemInfo`, { lost: true }, 4)
  await open('VEY_RVB', '/aromarestorefactory')
  // The minute leaves room for the 9.5 seconds of connecting.
  await tap('Restore Factory Settings', MS_PER_MINUTE)
  expect(sent.map(({ operation }) => operation)).toContain('retSystemInfo')
})
