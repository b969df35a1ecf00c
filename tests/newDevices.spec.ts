import type { Keeper } from '../sim/devices/monitors/keeper'
import { says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const PILLOW = 'W35TH00000083'
const EITHER = 'W39T000000060'
const CLIP_ON = 'G736T00000017'

/** Noah owns nothing yet. */
test.use({ user: 'noah@example.com' })
test.slow()

const found = ({ screen }: PhoneInHand, id: string) => screen.getByRole('button', { name: id })

async function search(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await tap(phone, 'Add Device')
}

const press = (phone: PhoneInHand, pillow: string) =>
  phone.world(({ devices }, name) => devices.find<Keeper>(name).pressButton(), pillow)

const owned = (phone: PhoneInHand) =>
  phone.world(({ server }) => {
    const noah = server.accounts.named('noah@example.com')
    return noah ? server.devices.of(noah.userId).map(({ deviceType }) => deviceType) : []
  })

test('a pillow comes home with one tap and its button', async ({ phone }) => {
  await search(phone)
  await found(phone, PILLOW).tap()
  await says(phone, /press the power button/)
  await press(phone, PILLOW)
  await phone.pass(2000)
  await tap(phone, 'Start Navigating')
  await says(phone, 'Off pillow')
  await tab(phone, 'Device').tap()
  await says(phone, 'Health Pillow W318T')
})

test('a pillow whose button nobody pressed stays whose it was, and the next try brings it home', async ({ phone }) => {
  await search(phone)
  await found(phone, PILLOW).tap()
  await says(phone, /press the power button/)
  await phone.pass(61_000)
  await says(phone, 'Connection Failed')
  expect(await owned(phone)).toEqual([])
  await tap(phone, 'Reconnect now')
  await says(phone, /press the power button/)
  await press(phone, PILLOW)
  await phone.pass(2000)
  await says(phone, 'Device Added Successfully')
})

test('who has a sensor for both says where it lies, and looks for more', async ({ phone }) => {
  await search(phone)
  await found(phone, EITHER).tap()
  await tap(phone, 'Mattress')
  await tap(phone, 'confirm')
  await says(phone, /press the power button/)
  await press(phone, EITHER)
  await phone.pass(2000)
  await tap(phone, 'Continue to Add a New Device')
  await found(phone, CLIP_ON).waitFor()
  await expect(found(phone, EITHER)).toBeHidden()
  expect(await owned(phone)).toEqual([20500])

  await found(phone, CLIP_ON).tap()
  await tap(phone, 'Start Navigating')
  await says(phone, /Use it to monitor your sleep/)
  await tap(phone, 'No')
  await says(phone, 'Smart Health Mattress')
})

test('what the phone lacks is said, and the search goes on when it is there', async ({ phone }) => {
  await phone.world(({ phone }) => phone.change({ location: 0 }))
  await search(phone)
  await says(phone, 'Location service is not turned on')
  await tap(phone, 'Go to Turn ON')
  await phone.world(({ phone }) => {
    phone.change({ location: 3 })
    phone.foreground()
  })
  await found(phone, PILLOW).waitFor()
  await phone.world(({ phone }) => phone.change({ bluetooth: false }))
  await found(phone, PILLOW).waitFor()
  await phone.pressBack()
  await expect(tab(phone, 'Device')).toBeVisible()
  expect(await phone.world(({ kit }) => kit.held().searches)).toBe(0)
})
