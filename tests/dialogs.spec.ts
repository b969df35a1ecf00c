/*
 * Walks through many pages and checks that the phone's back key closes what lies on top and
 * nothing more. `lookAt` does this for one dialog or sheet, including the focus, so the long test
 * is mainly a route from one opener to the next. The second test covers the case in which the back
 * key is pressed twice on a page with unsaved input.
 */
import { back, row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

test.use({ user: 'anna@example.com' })

/**
 * The part after "#" is the app's route, so a changed value means that the back key has also left
 * the page.
 */
const address = ({ screen }: PhoneInHand) => screen.locator('html').evaluate(() => location.hash)
const dialog = ({ screen }: PhoneInHand) => screen.getByRole('dialog')
const button = ({ screen }: PhoneInHand, name: string | RegExp) => screen.getByRole('button', { name }).first()

/** Opens a dialog or a sheet, and closes it with the back key. */
async function lookAt(phone: PhoneInHand, opener: ReturnType<typeof row>, name: string | RegExp) {
  const page = await address(phone)
  await opener.tap()
  await expect(dialog(phone)).toBeFocused()
  await expect(dialog(phone)).toHaveAccessibleName(name)
  // While a dialog is open, the page behind it can't be focused or tapped. The dialog has to lie
  // outside `#app` for this, or it would be inert too.
  await expect(phone.screen.locator('#app')).toHaveAttribute('inert')
  await phone.pressBack()
  await expect(dialog(phone)).toHaveCount(0)
  // Focus must return to the key that opened the dialog, so that someone with a keyboard or a
  // screen reader goes on from the same place.
  await expect(opener).toBeFocused()
  expect(await address(phone)).toBe(page)
}

test('the back key closes a dialog or a sheet, and the page stays where it was', async ({ phone }) => {
  test.slow()
  await phone.screen.getByText('Daily Report', { exact: true }).tap()
  await button(phone, 'Help').waitFor()
  // The pattern /./ asks only that the dialog has a name at all; its wording doesn't matter here.
  await lookAt(phone, button(phone, /^Duration/), /./)
  await lookAt(phone, button(phone, 'Help'), /./)
  await lookAt(phone, button(phone, 'Select Your Reports'), /./)
  await back(phone)

  await tab(phone, 'Me').tap()
  await phone.screen.locator('.me').tap()
  await says(phone, 'Personal Info')
  await lookAt(phone, row(phone, 'Height'), 'Height')
  await lookAt(phone, button(phone, 'Camera'), 'Camera')
  await back(phone)
  await row(phone, 'Configure').tap()
  await row(phone, 'Notification').tap()
  await says(phone, 'Sleep Reminder')
  await lookAt(phone, row(phone, 'Reminder time'), 'Reminder time')
  await back(phone)
  await back(phone)
  await phone.screen.getByText('Account').tap()
  await says(phone, 'Delete Account')
  await lookAt(phone, button(phone, 'Delete Account'), /./)
  await lookAt(phone, button(phone, 'Log Out'), /./)
  await back(phone)

  await tab(phone, 'Device').tap()
  await button(phone, 'Smart Mattress').tap()
  await says(phone, 'Device ID')
  await lookAt(phone, button(phone, 'Delete Device'), /./)
  await back(phone)

  await tab(phone, 'Home').tap()
  await row(phone, 'Bedside Lamp').tap()
  await tap(phone, 'Relax')
  await lookAt(phone, button(phone, /^4-4-8/), /./)
  await tap(phone, 'Wake Up')
  await tap(phone, 'Add Wake Up')
  await says(phone, 'Sound')
})

test('the back key alone leaves a new alarm, without adding it', async ({ phone }) => {
  await row(phone, 'Bedside Lamp').tap()
  await tap(phone, 'Wake Up')
  await tap(phone, 'Add Wake Up')
  await says(phone, 'Sound')
  await phone.pressBack()
  await expect(dialog(phone)).toContainText('save your changes')
  // The first press only raises the question about saving. The second one answers it by leaving,
  // and no alarm is kept.
  await phone.pressBack()
  await says(phone, 'Add Wake Up')
  // An alarm in the list would have a switch. The key to add one is awaited first, so that the
  // count is taken on the right page.
  await expect(phone.screen.getByRole('switch')).toHaveCount(0)
})
