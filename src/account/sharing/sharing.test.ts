/*
 * Opens the sharing page for a bed with two users and checks which side and which name it shows
 * for the other sleeper. Both tests load the device list into the store first, then click through
 * the real screens and read the text of the document.
 */
import { expect, test } from 'vitest'
import { openScreens } from '../../../tests/app'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import { updateDeviceList } from '../../devices/bound/deviceList'
import { go } from '../../ui/navigation'
import './ShareDevice.vue'
import './ShareManager.vue'

test('a user who has changed sides on another phone isn’t taken for the other sleeper', async () => {
  const world = openWorld()
  await signIn(world)
  await soon(updateDeviceList())
  await openScreens()
  // Swaps 0 and 1 for both sleepers on the server after the store has loaded its list. Ben is on
  // the right in the next test, so "left" below proves that the page uses the fresh sides.
  for (const { device } of world.server.devices.bindings('38000001')) device.leftRight = 1 - device.leftRight
  await go('/sharemanager', { deviceType: 38 })
  await pass(5000)
  document.querySelector<HTMLElement>('.qv-cell')?.click()
  await pass(5000)
  expect(document.body.textContent).toContain('The left mattress is currently bound by the Ben user')
})

test.each([
  ['as another user without a name', '', 'another user', 'another user'],
  ['by the whole nickname', 'Ben Hill', 'the Ben Hill user', 'the user of the account Ben Hill'],
])('a sleeper is told %s, also before somebody takes the side', async (_, nickname, onPage, inQuestion) => {
  const world = openWorld()
  await signIn(world)
  // The page and the question word the same name differently, hence two expected texts in each
  // row.
  world.server.accounts.user(1002).user.nickname = nickname
  await soon(updateDeviceList())
  await openScreens()
  await go('/sharemanager', { deviceType: 38 })
  await pass(5000)
  document.querySelector<HTMLElement>('.qv-cell')?.click()
  await pass(5000)
  expect(document.body.textContent).toContain(`The right mattress is currently bound by ${onPage}`)
  document.querySelector<HTMLElement>('footer button')?.click()
  await pass(1000)
  expect(document.body.textContent).toContain(`The other side of the mattress has been bound by ${inQuestion}.`)
})
