/*
 * Plays the whole app with a linked pillow through a password change on another phone. The server
 * ends the login, two refused renewals close this phone, and a second phone then searches for the
 * pillow. Finding it shows that the first phone has let go of the connection.
 */
import { expect, test, vi } from 'vitest'
import { anotherPhone } from '../../sim/world'
import { openScreens } from '../../tests/app'
import { deviceOf } from '../../tests/nearby'
import { openWorld, pass, signIn, soon } from '../../tests/world'
import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { isClosed } from '../people/formerUser'
import { api } from '../platform/server/client'
import { setRenewal } from '../platform/server/renewal'
import { MS_PER_HOUR } from '../platform/time/units'
import { useRoot } from '../store/root'
import { go } from '../ui/navigation'
import { renewLogin } from './renewLogin'
import '../app/TabShell.vue'
import '../home/HomePage.vue'

const NOAH = 1005

test('a phone that closes, since the password was changed elsewhere, leaves the pillow to other phones', async () => {
  const world = openWorld('2024-03-08T21:00:00')
  const { accounts, devices, scenes } = world.server
  const pillow = deviceOf('W318T')
  devices.bind(NOAH, { ...pillow, deviceVersion: '2.00' })
  scenes.setRole(NOAH, 'monitor', pillow)
  const root = await signIn(world, NOAH)
  root.bleEnable = true
  setRenewal(renewLogin)
  await soon(commonCallWhenLogin())
  await openScreens()
  await go('/index')
  await pass(10_000)
  // Without this link the search at the end would prove nothing.
  expect(world.devices.find(pillow.deviceName).radio.linked).toBe(true)

  const account = accounts.user(NOAH)
  account.password = 'sunrise77'
  accounts.logOut(account)
  // The first request that meets the ended login. One refused renewal isn't enough to close the
  // phone.
  api.friendList()
  await pass(1000)
  // Moves the clock without running the timers, so the next request may try a renewal again.
  vi.setSystemTime(Date.now() + MS_PER_HOUR)
  api.friendList()
  await pass(1000)
  // The device list still holds the pillow, so the link isn't released merely because the device
  // was forgotten.
  expect([isClosed(), useRoot().deviceList.length]).toEqual([true, 1])

  const { pillowBleApi: adapter } = anotherPhone(world).kit.page
  await soon(new Promise((started) => adapter.initBle(undefined, true, started)))
  const found: string[] = []
  adapter.scanBleDevices(1000, true, ({ name }) => void found.push(name))
  await pass(2000)
  expect(found).toContain(pillow.deviceName)
})
