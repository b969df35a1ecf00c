/*
 * Sets the bedtime reminder and the push messages, and compares the page with two other places:
 * the settings on the server, read by `reminder`, and the notifications that the phone has
 * planned, read by `notices`. These must agree after a change and also after a refused one. The
 * notification comes five minutes before the bedtime. The last test opens the bedtime page
 * directly, where going back both saves and closes the app.
 */
import { row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

test.use({ user: 'anna@example.com' })
test.slow()

async function openMessages(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await row(phone, 'Configure').tap()
  await row(phone, 'Notification').tap()
  await says(phone, 'Sleep Reminder')
}

/**
 * The names of these switches are matched in part and without regard to case, as Playwright does
 * by default.
 */
const turner = ({ screen }: PhoneInHand, name: string) => screen.getByRole('switch', { name })

/** Chooses a time in a picker. */
async function setTime({ screen }: PhoneInHand, ...texts: string[]) {
  // The texts go to the columns from left to right. Columns without a text keep their value, so
  // '23' alone changes the hour and leaves the minutes.
  for (const [column, text] of texts.entries()) {
    await screen.locator('.van-picker-column').nth(column).getByText(text, { exact: true }).tap()
  }
}

const reminder = (phone: PhoneInHand) => phone.world(({ server }) => server.accounts.user(1001).remind)

/** The times of the planned notifications. */
const notices = (phone: PhoneInHand) =>
  phone.world(({ phone }) =>
    phone.notices.map(({ timestamp }) => new Date(timestamp * 1000).toTimeString().slice(0, 5)),
  )

test('the phone shows the reminder five minutes before the bedtime', async ({ phone }) => {
  await openMessages(phone)
  await row(phone, 'Reminder time').tap()
  await setTime(phone, '23', '02')
  await tap(phone, 'Done')
  await expect(row(phone, 'Reminder time')).toContainText('23:02')
  expect(await reminder(phone)).toMatchObject({ flag: 1, hour: 23, minute: 2 })
  // 23:02 less five minutes. There is just one entry, so the notification for the former bedtime
  // must be gone.
  expect(await notices(phone)).toEqual(['22:57'])
  // A whole day surely passes 22:57, so the planned notification has turned into a letter.
  await phone.pass(24 * 3600_000)
  expect(await phone.world(({ letters }) => letters.map(({ text }) => text).join())).toContain('Time for Bed!')
})

test('a bedtime that the server refuses changes neither the page nor the notification', async ({ phone }) => {
  await openMessages(phone)
  const before = await notices(phone)
  // Two refusals, one for the new time and one for the switch. After both, the page must show the
  // old 22:00 and the switch must be on again.
  await phone.fault('/pro/account/sleep/remind/replace', { refuse: 1005 }, 2)
  await row(phone, 'Reminder time').tap()
  await setTime(phone, '23')
  await tap(phone, 'Done')
  await says(phone, 'No Network Connection')
  await expect(row(phone, 'Reminder time')).toContainText('22:00')
  await turner(phone, 'Sleep Reminder').tap()
  await expect(turner(phone, 'Sleep Reminder')).toBeChecked()
  expect(await notices(phone)).toEqual(before)
})

test('only the chosen push messages arrive', async ({ phone }) => {
  await openMessages(phone)
  await turner(phone, 'Sleep report').tap()
  // Switching off the sleep report asks first. Cancel must leave it on, which the server's
  // pushFlag 1 confirms at the end.
  await phone.screen.getByRole('dialog').getByText('Cancel').tap()
  await expect(turner(phone, 'Sleep report')).toBeChecked()
  await turner(phone, 'Friend application').tap()
  // The switch is busy until its change is settled. Waiting for that makes sure that the friend
  // request below meets the new setting.
  await expect(turner(phone, 'Friend application')).toHaveAttribute('aria-busy', 'false')
  await expect(turner(phone, 'Friend application')).not.toBeChecked()
  await phone.world(({ server }) => {
    const [noah, anna] = ['noah@example.com', 'anna@example.com'].map((name) => server.accounts.named(name))
    // This would send a push message to user 1001 if friend applications were still on, so the
    // count of letters must stay 0.
    if (noah && anna) server.askFriend(noah, anna)
  })
  expect(await phone.world(({ letters }) => letters.length)).toBe(0)
  expect(await phone.world(({ server }) => server.accounts.user(1001).pushes)).toEqual({
    pushFlag: 1,
    pushFriendFlag: 0,
  })
})

test('the page that the phone opens saves the bedtime when it is closed', async ({ phone }) => {
  // Lets the first start finish before the clock format is changed and the app is started again.
  await expect(tab(phone, 'Home')).toBeVisible()
  // With the 12-hour clock the picker has a third column for a.m. and p.m.
  await phone.world(({ phone }) => phone.change({ hours24: false }))
  await phone.restart({ route: '/sleepReminder', params: {} })
  await expect(phone.screen.locator('.van-picker-column').nth(2)).toContainText('p.m.')
  // Only the hour changes and p.m. stays, so 11 is saved as hour 23 and the notification is
  // planned for 22:55.
  await setTime(phone, '11')
  // There is no tap on Done here: going back must save the time before the app closes.
  await phone.pressBack()
  await expect.poll(() => phone.world((world) => world.phone.closed)).toBe(true)
  expect(await reminder(phone)).toMatchObject({ flag: 1, hour: 23, minute: 0 })
  expect(await notices(phone)).toEqual(['22:55'])
})
