/*
 * Tests that a chosen unit is saved and shown truthfully, that links in the terms leave the app
 * alone, and that the log can be sent. Each test opens the settings itself through openSettings.
 * The tests of the unit compare the page with the server, and use late or refused answers to see
 * what is shown in the meantime.
 */
import { back, row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const BED = 'R600000000038'

test.use({ user: 'anna@example.com' })
test.slow()

async function openSettings(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await row(phone, 'Configure').tap()
  await says(phone, 'Current Version: V3.2.1.10020')
}

test('the home page shows the temperature in the chosen unit', async ({ phone }) => {
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
  await says(phone, '℃')
  await openSettings(phone)
  await phone.screen.getByText('℉').tap()
  await row(phone, 'Notification').tap()
  await back(phone)
  await expect(phone.screen.getByLabel('℉')).toBeChecked()
  await tap(phone, 'Back')
  // The request may still be on its way when the page has closed, so the server is polled.
  // Choosing ℉ is stored as 2.
  await expect.poll(() => phone.world(({ server }) => server.accounts.user(1001).userExt.temperatureType)).toBe(2)
  await tab(phone, 'Home').tap()
  await says(phone, '℉')
})

test('a unit is shown as soon as the server has saved it, also after leaving the page', async ({ phone }) => {
  await openSettings(phone)
  await phone.screen.getByText('℉').tap()
  // The fault can be set after the unit is tapped, because the change is sent only when the page
  // is left. It holds for one request.
  await phone.fault('/pro/account/user/ext/edit', { late: 10_000 }, 1)
  await tap(phone, 'Back')
  await row(phone, 'Configure').tap()
  // The answer is still 10 seconds away, so the old unit is shown until then.
  await expect(phone.screen.getByLabel('℃')).toBeChecked()
  await phone.pass(10_000)
  await expect(phone.screen.getByLabel('℉')).toBeChecked()
})

test('a unit that the server has not saved is not shown, and the user reads that on the next page', async ({
  phone,
}) => {
  await openSettings(phone)
  await phone.screen.getByText('℉').tap()
  await phone.fault('/pro/account/user/ext/edit', { refuse: 1005, late: 1000 }, 1)
  await tap(phone, 'Back')
  // Makes sure that the settings are closed, so the message is read on the next page.
  await row(phone, 'Configure').waitFor()
  await says(phone, 'No Network Connection')
  await row(phone, 'Configure').tap()
  await expect(phone.screen.getByLabel('℃')).toBeChecked()
})

test('links in the terms open above the app, and scripts in them don’t run', async ({ phone }) => {
  await openSettings(phone)
  await row(phone, 'License Agreement').tap()
  await phone.screen.getByRole('link', { name: 'privacy statement' }).tap()
  // The phone keeps a list of what it opened outside the app. The last entry is the newest.
  await expect.poll(() => phone.world((world) => world.phone.elsewhere.at(-1)?.url)).toContain('privacy')
  await says(phone, 'Sleep well.')
  expect(await phone.screen.locator('html').evaluate(() => document.title)).not.toContain('run')
})

test('the log opens after many taps, is kept over a restart, and can be sent to the maker', async ({ phone }) => {
  await openSettings(phone)
  for (let knocks = 0; knocks < 10; knocks++) await row(phone, 'Version Updates').tap()
  await tap(phone, 'confirm')
  await phone.restart()
  await openSettings(phone)
  await tap(phone, '上传')
  await says(phone, '上传成功')
  // A line about the router proves that the app's own log has arrived, and not just an empty one.
  expect(await phone.world((world) => world.server.logs.join())).toContain('router to:')
  await row(phone, '关闭日志').tap()
  await expect(row(phone, '上传日志')).toBeHidden()
})
