/*
 * Tests who holds the sides of a bed, what the holder lets others see, and what the page shows
 * when the server refuses. The tests act on the page and then use holder to read the server's own
 * record, so that a message alone is not taken as proof. Side 0 is the left one and side 1 the
 * right one.
 */
import { logInPartner, row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const BED = '38000001'

/** Anna sleeps on the left, Ben on the right. */
test.use({ user: 'anna@example.com' })
test.slow()

/** The mattress's own page will lead here. */
async function openSharing(phone: PhoneInHand) {
  await expect(tab(phone, 'Home')).toBeVisible()
  // Home must be visible first, so that the app is running when its address changes.
  await phone.screen.locator('html').evaluate(() => {
    location.hash = '#/sharemanager?deviceType=38'
  })
  await says(phone, 'Sharing Setting')
}

const holder = (phone: PhoneInHand, side: number) =>
  phone.world(({ server }, { bed, side }) => server.devices.onSide(bed, side), { bed: BED, side })

test('a user takes over the other side of the bed after a warning', async ({ phone }) => {
  await openSharing(phone)
  await expect(row(phone, 'Add Another User')).toContainText('Added')
  await row(phone, 'Add Another User').tap()
  await says(phone, 'The right mattress is currently bound by the Ben user')
  await tap(phone, 'Modify')
  await phone.screen.getByRole('dialog').getByText('Cancel').tap()
  // Cancelling the warning must leave the side with its holder, user 1002.
  expect(await holder(phone, 1)).toMatchObject({ userId: 1002 })

  await tap(phone, 'Modify')
  await tap(phone, 'confirm')
  await logInPartner(phone, { name: 'noah@example.com', password: 'firefly5' })
  await says(phone, 'You have completed the adding process')
  // The test knows the new partner only by name, so the server is asked for the number.
  const noah = await phone.world(({ server }) => server.accounts.named('noah@example.com')?.userId)
  expect(await holder(phone, 1)).toMatchObject({ userId: noah })
})

test('the user decides what the other side can see, and after a refusal the switch goes back', async ({ phone }) => {
  const turner = phone.screen.getByRole('switch')
  await openSharing(phone)
  await expect(row(phone, 'Data Sharing')).toContainText('ON')
  await row(phone, 'Data Sharing').tap()
  await turner.tap()
  await phone.screen.getByRole('dialog').getByText('Cancel').tap()
  await expect(turner).toBeChecked()
  // Refuses one request only, so that the same taps succeed further down.
  await phone.fault('/pro/device/data/share/update', { refuse: 1005 }, 1)
  await turner.tap()
  await tap(phone, 'confirm')
  await says(phone, 'Something is missing or wrong.')
  await expect(turner).toBeChecked()

  await turner.tap()
  await tap(phone, 'confirm')
  await says(phone, 'Data sharing is off')
  // The flag is 1 when sharing is off, so it must not be read as a yes.
  expect(await holder(phone, 0)).toMatchObject({ dataShareFlag: 1 })
  await tap(phone, 'Back')
  await expect(row(phone, 'Data Sharing')).toContainText('closure')
})

test('the page doesn’t guess who has a side', async ({ phone }) => {
  // Has no count, so it refuses each of these requests until the faults are cleared.
  await phone.fault('/pro/device/api/bind/info', { refuse: 1005 })
  await openSharing(phone)
  await says(phone, 'No Network Connection')
  await expect(row(phone, 'Add Another User')).not.toContainText(/Added/)
  await row(phone, 'Add Another User').tap()
  // Waits until nothing is open any more. Otherwise the page might still be there only because the
  // answer has not come yet.
  await expect.poll(() => phone.world((world) => world.phone.open.size)).toBe(0)
  await says(phone, 'Sharing Setting')
  // The same row now leads on, without a restart of the app.
  await phone.world(({ faults }) => faults.clear())
  await row(phone, 'Add Another User').tap()
  await says(phone, 'Ben')
})
