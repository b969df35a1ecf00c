/*
 * Mounts the battery row for a pillow whose battery request stays unanswered, and follows its text
 * through simulated time: acquiring, unknown after a minute, then acquiring again after a tap, and
 * a level at last.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { deviceOf, openApp } from '../../../tests/nearby'
import { openWorld, pass } from '../../../tests/world'

test('a battery that a pillow doesn’t tell is unknown, until a tap asks again', async () => {
  const world = openWorld('2024-03-08T21:00:00')
  await openApp(world)
  const device = deviceOf('W540A')
  await (await import('../../devices/capabilities/controlsOf')).loadFamilies([device])
  await (await import('../../i18n')).loadTexts('en-us')
  const { default: BatteryRow } = await import('./BatteryRow.vue')
  world.faults.set('w540aBleApi.getBattery', { silent: true })
  const row = mount(BatteryRow, { props: { device } })
  expect(row.text()).toContain('Acquiring')
  await pass(60_000)
  expect(row.text()).toContain('Unknown')
  // This has to come before the tap, or the new request would stay silent too.
  world.faults.clear()
  await row.get('button').trigger('click')
  expect(row.text()).toContain('Acquiring')
  await pass(3000)
  expect(row.text()).toContain('100%')
  row.unmount()
})
