/*
 * Checks on a screen of 568 by 320 pixels that what the user must see fits in whole. The warnings
 * are reached through the ready-made walks in the last entry of `binding`, each opening one
 * screen, while the lamp's page is opened by taps here, with another user.
 */
import { row, says } from './hand'
import { expect, test } from './phone'
import binding from './screens/binding'

/** The screens of somebody who adds a first device. */
const { screens } = binding[binding.length - 1]

test.use({ user: 'noah@example.com', viewport: { width: 568, height: 320 } })

const warnings = [
  ['side of a bed with another user', /you will replace that user/],
  ['pairing, wrong password', /Please check the password/],
] as const

for (const [screen, warning] of warnings)
  test(`on a phone in landscape the warning is seen without scrolling: ${screen}`, async ({ phone }) => {
    await screens?.[screen](phone)
    await expect(phone.screen.getByText(warning)).toBeInViewport({ ratio: 1 })
  })

test.describe('of a lamp', () => {
  test.use({ user: 'anna@example.com' })

  test('on a phone in landscape the name and the power key are seen without scrolling, also while it is out of reach', async ({
    phone,
  }) => {
    await phone.world(({ devices }) => devices.find('QL46A00000041').pullPlug())
    await row(phone, 'Bedside Lamp').tap()
    // Waiting for the message first means that the positions are measured with it on the page, not
    // before it takes up room.
    await says(phone, 'Device Connection Failed')
    const { screen } = phone
    for (const seen of [
      screen.getByRole('heading', { name: 'Bedside Lamp' }),
      screen.getByRole('main').getByRole('button', { name: 'Lighting', exact: true }),
    ]) {
      await expect(seen).toBeInViewport({ ratio: 1 })
      // A tap reaches it, so nothing lies above it.
      await seen.tap({ trial: true })
    }
  })
})
