import { says } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const PERIOD = '/pro/data/history/h5/weekMonth'

test.use({ user: 'anna@example.com' })

const button = ({ screen }: PhoneInHand, name: string | RegExp) => screen.getByRole('button', { name, exact: true })
const date = ({ screen }: PhoneInHand) => screen.getByRole('navigation').getByRole('heading')
const score = ({ screen }: PhoneInHand) => screen.locator('.score-ring strong')
const openWeek = (phone: PhoneInHand) => button(phone, /^Weekly Report/).tap()
const openMonth = (phone: PhoneInHand) => button(phone, /^Monthly Report/).tap()

test('a week tells its score, and each day of a matter', async ({ phone }) => {
  const { screen } = phone
  await openWeek(phone)
  await expect(date(phone)).toHaveText('Last Week')
  await says(phone, 'Good sleep on most days.')

  const card = screen.locator('section').filter({ has: button(phone, 'Sleep Duration') })
  await button(phone, 'Sleep Duration').tap()
  await expect(card.locator('canvas')).toBeVisible()
  await card.locator('.report-chart').tap()
  await expect(card.getByRole('status')).toHaveText(/^\w+\.\d\d,\d{4}\s+(\dH\d+M|--)$/)
  await card.getByRole('button', { name: 'What Is It?' }).tap()
  await says(phone, 'Adults need 7 to 9 hours.')
  await button(phone, 'confirm').tap()

  await button(phone, 'Previous Week').tap()
  await expect(date(phone)).toHaveText(/^\w+\.\d\d - \w+\.\d\d,\d{4}$/)
  await expect(card.locator('canvas'), 'stays open').toBeVisible()
})

for (const { period, open, comes } of [
  { period: 'Week', open: openWeek, comes: 'Please check your sleep report on next Monday' },
  { period: 'Month', open: openMonth, comes: 'Please check your sleep report on the first day of next month' },
]) {
  test(`after the newest ${period} comes the running one, and from there the way leads back`, async ({ phone }) => {
    await open(phone)
    await expect(date(phone)).toHaveText(`Last ${period}`)
    const newest = await score(phone).innerText()
    await button(phone, `Next ${period}`).tap()
    await expect(date(phone)).toHaveText(`This ${period}`)
    await says(phone, comes)
    await expect(button(phone, `Next ${period}`)).toBeHidden()
    await button(phone, `Previous ${period}`).tap()
    await expect(date(phone)).toHaveText(`Last ${period}`)
    await expect(score(phone)).toHaveText(newest)
  })
}

test('any week with a report can be picked, and the way to the newest one is short', async ({ phone }) => {
  const { screen } = phone
  await openWeek(phone)
  await button(phone, 'Select Your Reports').tap()
  const calendar = screen.getByRole('dialog')
  await calendar.getByRole('button').first().tap()
  const week = calendar.getByRole('button', { name: /^(\d+\s*){7}$/, disabled: false }).first()
  const [monday] = (await week.innerText()).split(/\s+/)
  await week.tap()
  await expect(date(phone)).toContainText(`.${monday.padStart(2, '0')} - `)
  await button(phone, 'Select Your Reports').tap()
  await button(phone, 'Recent').tap()
  await expect(date(phone)).toHaveText('Last Week')
})

test('a refusal, silence and a late answer leave a page that says the truth', async ({ phone }) => {
  await says(phone, 'Weekly Report')
  await phone.fault(PERIOD, { refuse: 1001 }, 1)
  await openWeek(phone)
  await says(phone, 'Please log in again.')
  await button(phone, 'Retry').tap()
  await expect(date(phone)).toHaveText('Last Week')

  await phone.fault(PERIOD, { silent: true }, 1)
  await button(phone, 'Previous Week').tap()
  await phone.pass(15_000)
  await says(phone, 'No Network Connection')
  await expect(date(phone)).toHaveText('Last Week')

  await phone.fault(PERIOD, { late: 2000 }, 1)
  await button(phone, 'Previous Week').tap()
  await button(phone, 'Day').tap()
  await expect(date(phone)).toHaveText('Yesterday')
  await phone.pass(3000)
  await expect(date(phone)).toHaveText('Yesterday')
})
