/*
 * Takes one user through a whole night and watches the report's card change: “Yesterday” at first,
 * “Today” with “NEW” after the sync, and no “NEW” once the report was read. The sleeper is set to
 * awake before the 8 hours pass, and the sync in the morning must work although the login was
 * ended in between.
 */
import { tab } from './hand'
import { expect, test } from './phone'

test.use({ user: 'anna@example.com' })

test('a night from going to bed to reading the report', async ({ phone }) => {
  const { screen } = phone
  const night = screen.getByRole('article').filter({ hasText: 'Daily Report' })
  await expect(night).toContainText('Yesterday')
  await expect(night).not.toContainText('NEW')

  await tab(phone, 'Device').tap()
  await phone.world(({ devices }) => devices.find('R600000000038').move('awake'))
  // The server ends the login during the night. The user must not notice that in the morning.
  await phone.world(({ server: { accounts } }) => accounts.logOut(accounts.user(1001)))
  await phone.pass(8 * 3600_000)

  await tab(phone, 'Home').tap()
  await screen.getByRole('dialog').getByRole('button', { name: 'Cancel' }).tap()
  await night.getByRole('button', { name: 'Sync' }).tap()
  await expect(screen.getByText('Sleep Report is syncing')).toBeVisible()
  await phone.pass(10_000)
  await expect(screen.getByText('Sync Successful!')).toBeVisible()
  await expect(night).toContainText('NEW')
  await expect(night).toContainText('Today')
  await phone.pass(10_000)
  await expect(screen.getByRole('definition').filter({ hasText: 'BPM' })).toHaveText(/\d\d/)

  // Read before the card is opened, so that the report can be checked to show the very same score.
  const score = await night.getByRole('definition').first().innerText()
  await night.getByText('Daily Report').tap()
  await expect(screen.getByText('Sleep Cycle')).toBeVisible()
  await expect(screen.getByText(score, { exact: true })).toBeVisible()
  await phone.pressBack()
  await expect(night).toBeVisible()
  await expect(night).not.toContainText('NEW')
})
