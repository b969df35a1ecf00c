import type { WifiLamp } from '../sim/devices/lamps/wifiLamp'
import { row, says } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const LAMP = 'QL46A00000041'

test.use({ user: 'anna@example.com' })

const lampNow = (phone: PhoneInHand) =>
  phone.world(({ devices }, name) => {
    const { shines, preset, colour, brightness } = devices.find<WifiLamp>(name).state
    return { shines, preset, colour, brightness }
  }, LAMP)
const lamp = (phone: PhoneInHand) => expect.poll(() => lampNow(phone))

const power = ({ screen }: PhoneInHand) => screen.getByRole('main').getByRole('button', { name: 'Lighting' })

test('a tap on the lamp lights it; colours, key and another phone move the screen', async ({ phone }) => {
  const { screen } = phone
  await row(phone, 'Bedside Lamp').tap()
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
  await lamp(phone).toMatchObject({ shines: 'light', preset: 0, brightness: 100 })

  await screen.getByRole('button', { name: 'Light Color 5' }).tap()
  await lamp(phone).toMatchObject({ preset: 4 })
  await screen.getByRole('tab', { name: 'Light Color' }).tap()
  await screen
    .locator('.qv-range .track')
    .first()
    .tap({ position: { x: 4, y: 20 } })
  await lamp(phone).toMatchObject({ preset: 255, colour: { r: 255, g: 0, b: 0, w: 0 } })

  await phone.world(({ devices }, name) => devices.find<WifiLamp>(name).turnRed(), LAMP)
  await expect(screen.getByRole('button', { name: 'Light Color 3' })).toHaveAttribute('aria-pressed', 'true')
  await phone.world(({ devices }, name) => devices.find<WifiLamp>(name).pressKey(), LAMP)
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'false')
})

test('a lamp that doesn’t obey says why, and the screen goes back', async ({ phone }) => {
  await row(phone, 'Bedside Lamp').tap()
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
  await phone.world(({ devices }, name) => {
    devices.find<WifiLamp>(name).state.settingUp = true
  }, LAMP)
  await power(phone).tap()
  await says(phone, /entered configuration mode/)
  await expect(power(phone)).toHaveAttribute('aria-pressed', 'true')
})
