/*
 * Drives the Smart Connect page on one simulated phone and compares three views of the same
 * settings: what the page shows, what the server holds and how the simulated lamp behaves.
 * Settings are made on the page and read with `atServer` after the page is left, then `fallAsleep`
 * triggers the reaction itself. The last part lets one save fail, and checks that the page returns
 * to the stored value and that a second try arrives.
 */
import type { Lamp } from '../sim/devices/lamps/lamp'
import type { Monitor } from '../sim/devices/monitors/monitor'
import { row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

test.use({ user: 'anna@example.com' })

const duty = ({ screen }: PhoneInHand, name: string) => screen.getByRole('button', { name })
const turned = ({ screen }: PhoneInHand, name: string) => screen.getByRole('switch', { name })

async function open(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await row(phone, 'Smart Connect').tap()
}

/** How the lamp reacts to the monitor, by the server's settings. */
const atServer = (phone: PhoneInHand) =>
  phone.world(({ server }) => server.lamps.pairingOf(server.scenes.deviceInRole(1001, 'sleepAid') ?? ''))

/** Starts the lamp's sleep aid, and lets the user fall asleep. */
const fallAsleep = (phone: PhoneInHand) =>
  phone.world(({ server, devices }) => {
    // Finds the device by its role in the user's scene, so no device id is fixed here. It gives
    // undefined for an empty role, so both roles must be filled before this runs.
    const held = (role: 'monitor' | 'sleepAid') =>
      devices.all.find(({ deviceId }) => deviceId === server.scenes.deviceInRole(1001, role))
    const lamp = held('sleepAid') as Lamp
    lamp.shine('sleepAid')
    // The music is switched on by hand, so that `plays: false` in the result can only come from
    // the lamp's reaction.
    lamp.state.plays = true
    const monitor = held('monitor') as Monitor
    // The lamp's state is read right after this call without waiting, so the lamp must react
    // within `move`.
    monitor.move('asleep')
    return { shines: lamp.state.shines, plays: lamp.state.plays }
  })

test('a lamp reacts when the monitor detects that the user is asleep', async ({ phone }) => {
  const { screen } = phone
  await open(phone)
  await says(phone, 'No matching sleep-aid device')
  await screen.getByRole('button', { name: 'Sleep Monitor' }).first().tap()

  await duty(phone, 'Sleep aid at night').tap()
  await tap(phone, 'Turn Off the Light')
  await tap(phone, 'Turn Off Music')
  await expect(screen.getByRole('button', { name: 'Turn Off Music', pressed: true })).toBeVisible()
  await tap(phone, 'Yes')

  await turned(phone, 'Wake up in the morning').tap()
  await phone.pressBack()
  await expect(row(phone, 'Smart Connect')).toBeVisible()
  expect(await atServer(phone)).toMatchObject({ nightSleepFlag: 1, morningFlag: 0, closeLight: 0, closeMusic: 1 })
  // With closeLight 0 and closeMusic 1 the light stays on while the music ends.
  expect(await fallAsleep(phone)).toEqual({ shines: 'sleepAid', plays: false })

  // The fault counts for one request only, so the second try further down reaches the server.
  await phone.fault('/pro/td650/clock/config/addIntelligentDevice', { refuse: 500 }, 1)
  await row(phone, 'Smart Connect').tap()
  await turned(phone, 'Wake up in the morning').tap()
  await phone.pressBack()
  await says(phone, 'No Network Connection')
  await row(phone, 'Smart Connect').tap()
  await expect(turned(phone, 'Wake up in the morning')).not.toBeChecked()
  await turned(phone, 'Wake up in the morning').tap()
  await phone.pressBack()
  // Nothing on the page is awaited after going back, so the server is asked repeatedly until the
  // save has arrived.
  await expect.poll(() => atServer(phone)).toMatchObject({ morningFlag: 1 })
})
