/*
 * Tests the screens of two lamps in both directions. Taps must reach the simulated lamp, whose
 * state is read through phone.world, and changes made at the lamp must appear on the screen.
 * Commands take time, so most checks of the lamp are polled until they fit. Opening a lamp by its
 * row already switches on its light, unless the lamp is busy with its sleep aid, and the tests
 * build on that.
 */
import type { Lamp } from '../sim/devices/lamps/lamp'
import type { WifiLamp } from '../sim/devices/lamps/wifiLamp'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../sim/units'
import { row, says, tap } from './hand'
import { expectNoLeaks } from './leaks'
import { expect, type PhoneInHand, test } from './phone'

const LAMP = 'QL46A00000041'

test.use({ user: 'anna@example.com' })

const lampNow = (phone: PhoneInHand) =>
  phone.world(({ devices }, name) => {
    const { shines, preset, colour, brightness } = devices.find<WifiLamp>(name).state
    return { shines, preset, colour, brightness }
  }, LAMP)
/**
 * Returns a check that reads the lamp again and again, until the matcher put after it fits or the
 * time is over.
 */
const lamp = (phone: PhoneInHand) => expect.poll(() => lampNow(phone))

const power = ({ screen }: PhoneInHand) => screen.getByRole('main').getByRole('button', { name: 'Lighting' })

test('a tap on the lamp switches it on, and the screen follows changes by its key and by another phone', async ({
  phone,
}) => {
  const { screen } = phone
  await row(phone, 'Bedside Lamp').tap()
  // Nobody has touched this button yet: opening the screen has switched on the light.
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
  await lamp(phone).toMatchObject({ shines: 'light', preset: 0, brightness: 100 })

  await screen.getByRole('button', { name: 'Light Color 5' }).tap()
  // The buttons count from 1 and the lamp from 0, so the fifth button is preset 4.
  await lamp(phone).toMatchObject({ preset: 4 })
  await screen.getByRole('tab', { name: 'Light Color' }).tap()
  // Taps the first slider four pixels from its left end, where the colour is pure red. The lamp
  // then has 255 as its preset, since the colour is no longer one of the buttons'.
  await screen
    .locator('.qv-range .track')
    .first()
    .tap({ position: { x: 4, y: 20 } })
  await lamp(phone).toMatchObject({ preset: 255, colour: { r: 255, g: 0, b: 0, w: 0 } })

  // Changes the lamp itself, past the screen, which has to follow without a tap.
  await phone.world(({ devices }, name) => devices.find<WifiLamp>(name).turnRed(), LAMP)
  await expect(screen.getByRole('button', { name: 'Light Color 3' })).toHaveAttribute('aria-pressed', 'true')
  await phone.world(({ devices }, name) => devices.find<WifiLamp>(name).pressKey(), LAMP)
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'false')
})

test('when a lamp refuses, the user reads why and the screen goes back', async ({ phone }) => {
  await row(phone, 'Bedside Lamp').tap()
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
  await phone.world(({ devices }, name) => {
    // In this state the lamp refuses commands, so the tap below fails.
    devices.find<WifiLamp>(name).state.settingUp = true
  }, LAMP)
  await power(phone).tap()
  await says(phone, /entered configuration mode/)
  // The light is still on, so the button must not stay as if the tap had worked.
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
})

const lamps = [
  ['Bedside Lamp', LAMP, 'Wake Up'],
  ['Music Lamp', 'QL80000000011', 'Alarm'],
]

/** Closes the hint about the lamp's Bluetooth speaker. */
const readOfSpeaker = async (phone: PhoneInHand) => {
  await says(phone, /Bluetooth speaker function/)
  await tap(phone, 'confirm')
}

for (const [name, serial, alarm] of lamps) {
  test(`an evening and a morning with a ${name}`, async ({ phone }) => {
    const { screen } = phone
    // Compares the light and the sound together. The inner names are what the lamp does, and the
    // outer ones, used in the last line, are what is expected.
    const does = (shines: string, plays: boolean) =>
      expect
        .poll(() =>
          phone.world(({ devices }, lamp) => {
            const { shines, plays } = devices.find<Lamp>(lamp).state
            return [shines, plays]
          }, serial),
        )
        .toEqual([shines, plays])

    await row(phone, name).tap()
    await does('light', false)
    await tap(phone, 'Sleep-Aid')
    await does('sleepAid', true)
    if (name === 'Music Lamp') await readOfSpeaker(phone)
    await row(phone, 'Duration').tap()
    await screen.getByText('15 min', { exact: true }).tap()
    await tap(phone, 'Done')
    await expect(row(phone, 'Duration')).toContainText('15 min')
    // One minute more than the chosen duration, so the sleep aid has ended.
    await phone.pass(16 * MS_PER_MINUTE)
    await does('off', false)
    await expect(screen.getByRole('button', { name: 'Sleep-Aid Light' })).toHaveAttribute('aria-pressed', 'false')

    await tap(phone, alarm)
    await tap(phone, `Add ${alarm}`)
    await tap(phone, 'Preview')
    // The preview starts the alarm at once, before it is saved. Stopping it leaves the lamp off,
    // as it was.
    await does('alarm', true)
    await tap(phone, 'Stop Preview')
    await does('off', false)
    await tap(phone, 'Yes')
    await expect(screen.getByRole('switch', { name: '08:00' })).toBeChecked()

    await phone.world((world) => world.phone.background())
    // Hour 32 runs over into the next day, so this is half a minute past eight tomorrow. At 21:00
    // that makes 11 hours and 30 seconds.
    const untilEight = await phone.world(({ clock }) => new Date(clock.now()).setHours(32, 0, 30) - clock.now())
    await phone.pass(untilEight)
    // The app is in the background, and the lamp has to ring all the same.
    await does('alarm', true)
    // An alarm that rings once is switched off afterwards, also on the screen. A terse server doesn't say when that of a
    // music lamp was set, so nobody knows whether it has rung.
    if (process.env.TERSE && name === 'Music Lamp') return
    await phone.world((world) => world.phone.foreground())
    await phone.pass(2 * MS_PER_MINUTE)
    await expect(screen.getByRole('switch', { name: '08:00' })).not.toBeChecked()
  })
}

test('opening the lamp while its sleep aid runs doesn’t change the light', async ({ phone }) => {
  const shines = () => phone.world(({ devices }) => devices.find<Lamp>('QL80000000011').state.shines)
  await row(phone, 'Music Lamp').tap()
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
  await tap(phone, 'Sleep-Aid')
  await expect.poll(shines).toBe('sleepAid')
  // The restarted app has to learn from the lamp that the sleep aid is running. If it switched on
  // the light as usual, the sleep aid would end.
  await phone.restart()
  await row(phone, 'Music Lamp').tap()
  await expect(phone.screen.getByRole('button', { name: 'Sleep-Aid Light' })).toHaveAttribute('aria-pressed', 'true')
  expect(await shines()).toBe('sleepAid')
  await readOfSpeaker(phone)
  // A tap on the button, unlike the mere opening, does change the light.
  await tap(phone, 'Lighting')
  await expect.poll(shines).toBe('light')
})

test('a lamp that was tapped just before the phone was locked stays dark when its user is back', async ({ phone }) => {
  // The first connection takes eight seconds, so the phone is locked while the command to switch
  // on is still waiting.
  await phone.fault('ql438bBleApi.connectDevice', { late: 8000 }, 1)
  await row(phone, 'Music Lamp').tap()
  await expect(power(phone)).toBeVisible()
  await phone.world((world) => world.phone.lock())
  await phone.pass(3 * MS_PER_HOUR)
  await phone.world((world) => world.phone.foreground())
  // Longer than the delay, so a command that was still waiting would have arrived by now.
  await phone.pass(10_000)
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'false')
  expect(await phone.world(({ devices }) => devices.find<Lamp>('QL80000000011').state.shines)).toBe('off')
})

test('fifty visits of each tab leave no objects in memory', { tag: '@long' }, async ({ phone, page }) => {
  await row(phone, 'Music Lamp').tap()
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
  const tabs = phone.screen.getByRole('navigation').getByRole('button')
  const kit = () => phone.world((world) => world.kit.held())
  const before = await kit()
  await expectNoLeaks(phone, page, async (times) => {
    for (let time = 0; time < times; time++) {
      // Ends with the tab at index 0, so each round begins and ends at the same place. The clicks
      // are sent straight to the buttons, without the pauses of a finger.
      for (const place of [1, 2, 0]) await tabs.nth(place).dispatchEvent('click')
    }
    // The lamp needs some time to answer all commands.
    await phone.pass(30_000)
    await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
  })
  // What the kit holds must not have grown either, and is compared only after the lamp has
  // answered.
  expect(await kit()).toEqual(before)
})
