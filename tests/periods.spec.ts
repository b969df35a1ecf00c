/*
 * Reads weekly and monthly sleep reports as a user does: from the home page, a push message, a
 * friend's page or a shared link. Most checks compare the heading, which names the period and the
 * side of the bed, with what was tapped last. Several tests delay an answer with `phone.fault`,
 * move on to another view, and let the simulated time pass, to see that the late answer changes
 * nothing. The last test repeats a tour through the tabs and looks for objects left in memory.
 */
import { says } from './hand'
import { expectNoLeaks } from './leaks'
import { expect, type PhoneInHand, test } from './phone'

const ANNA = 1001
const PERIOD = '/pro/data/history/h5/weekMonth'

test.use({ user: 'anna@example.com' })

/**
 * Exact matching keeps 'Week' from also finding 'Previous Week' or 'Weekly Report'. It has no
 * effect when the name is a regular expression.
 */
const button = ({ screen }: PhoneInHand, name: string | RegExp) => screen.getByRole('button', { name, exact: true })
const date = ({ screen }: PhoneInHand) => screen.getByRole('navigation').getByRole('heading')
const score = ({ screen }: PhoneInHand) => screen.locator('.score-ring strong')
/** Waits for the home page. */
const home = ({ screen }: PhoneInHand) => screen.getByText('Weekly Report').waitFor()
/**
 * Only the start of the name is fixed, so further text on the button doesn't matter.
 */
const openWeek = (phone: PhoneInHand) => button(phone, /^Weekly Report/).tap()
const openMonth = (phone: PhoneInHand) => button(phone, /^Monthly Report/).tap()

test('a week shows its score, and a value for each day', async ({ phone }) => {
  const { screen } = phone
  await openWeek(phone)
  await expect(date(phone)).toHaveText('Last Week')
  await says(phone, 'Good sleep on most days.')

  // The card is found by the button in it and looked up anew at each use, so the same constant
  // still works after the change of week below.
  const card = screen.locator('section').filter({ has: button(phone, 'Sleep Duration') })
  await button(phone, 'Sleep Duration').tap()
  await expect(card.locator('canvas')).toBeVisible()
  await card.locator('.report-chart').tap()
  // Fits for example "May.05,2025 7H30M". A day without a value shows two dashes instead, and the
  // tap may hit such a day.
  await expect(card.getByRole('status')).toHaveText(/^\w+\.\d\d,\d{4}\s+(\dH\d+M|--)$/)
  await card.getByRole('button', { name: 'What Is It?' }).tap()
  await says(phone, 'Adults need 7 to 9 hours.')
  await button(phone, 'confirm').tap()

  await button(phone, 'Previous Week').tap()
  // An older week is named by its first and last day, with the year only at the end, such as
  // "May.05 - May.11,2025".
  await expect(date(phone)).toHaveText(/^\w+\.\d\d - \w+\.\d\d,\d{4}$/)
  await expect(card.locator('canvas'), 'stays open').toBeVisible()
})

for (const { period, open, comes } of [
  { period: 'Week', open: openWeek, comes: 'Please check your sleep report on next Monday' },
  { period: 'Month', open: openMonth, comes: 'Please check your sleep report on the first day of next month' },
]) {
  test(`after the newest ${period} comes the unfinished one, from which the user can go back`, async ({ phone }) => {
    await open(phone)
    await expect(date(phone)).toHaveText(`Last ${period}`)
    // The score is kept as text, to show after the way forth and back that the same report is on
    // the page and not just the same heading.
    const newest = await score(phone).innerText()
    await button(phone, `Next ${period}`).tap()
    await expect(date(phone)).toHaveText(`This ${period}`)
    await says(phone, comes)
    // The unfinished period is the end of the row, so there is no way further on.
    await expect(button(phone, `Next ${period}`)).toBeHidden()
    await button(phone, `Previous ${period}`).tap()
    await expect(date(phone)).toHaveText(`Last ${period}`)
    await expect(score(phone)).toHaveText(newest)
  })
}

test('each week with a report can be chosen, and one tap leads to the newest', async ({ phone }) => {
  const { screen } = phone
  await openWeek(phone)
  await button(phone, 'Select Your Reports').tap()
  const calendar = screen.getByRole('dialog')
  await calendar.getByRole('button').first().tap()
  // A week is a single button whose text is its seven day numbers. Weeks without a report are
  // disabled, so the first enabled one is taken.
  const week = calendar.getByRole('button', { name: /^(\d+\s*){7}$/, disabled: false }).first()
  // The first number is the Monday: "5 6 7 8 9 10 11" gives "5", and the heading must then contain
  // ".05 - ", because it writes days with two digits.
  const [monday] = (await week.innerText()).split(/\s+/)
  await week.tap()
  await expect(date(phone)).toContainText(`.${monday.padStart(2, '0')} - `)
  await button(phone, 'Select Your Reports').tap()
  await button(phone, 'Recent').tap()
  await expect(date(phone)).toHaveText('Last Week')
})

test.describe('a user with nights of more than a year', () => {
  test.use({ user: 'otto@example.com' })

  test('chooses a month of last year, and goes on from there', async ({ phone }) => {
    await openMonth(phone)
    await expect(date(phone)).toHaveText('Last Month')
    await button(phone, 'Select Your Reports').tap()
    await button(phone, '2024').tap()
    await phone.screen.getByRole('dialog').getByRole('button', { name: 'Dec.', disabled: false }).tap()
    await expect(date(phone)).toHaveText('Dec.2024')
    await says(phone, 'Not recorded')
    // Going back starts from the chosen month, so December leads to November and not to the month
    // before the newest.
    await button(phone, 'Previous Month').tap()
    await expect(date(phone)).toHaveText('Nov.2024')
  })
})

for (const about of ['week', 'month'] as const) {
  test(`the push message for a new ${about} opens its report, and going back closes the app`, async ({ phone }) => {
    await home(phone)
    // The function runs in the phone's page and can't see this test's variables, so the user and
    // the period are handed over as its argument.
    const opens = await phone.world(
      ({ server, letters }, { user, about }) => {
        server.push(server.accounts.user(user), about)
        return letters.at(-1)?.opens
      },
      { user: ANNA, about },
    )
    // Starts the app with the entrance that the newest letter carries, as if the user had tapped
    // the message.
    await phone.restart(opens)
    await expect(date(phone)).toHaveText(/^Last (Week|Month)$/i)
    // The heading check accepts both periods, so the selected tab decides whether the right report
    // is open. Case is ignored because `about` is in small letters.
    await expect(phone.screen.locator('.report-tabs [aria-current]')).toHaveText(new RegExp(about, 'i'))
    await expect(score(phone)).toBeVisible()
    await button(phone, 'Back').tap()
    // The report was the first page after the start, so there is no page to go back to and the app
    // closes.
    await expect.poll(() => phone.world((world) => world.phone.closed)).toBe(true)
  })
}

test('the report of one side of the bed is never shown under the name of the other', async ({ phone }) => {
  await openWeek(phone)
  await expect(date(phone)).toHaveText('Last Week')
  // Keeps the answer for the previous week under way while the side is changed. The 3000 ms
  // further down outlast its 2000 ms, so it has arrived by the last check and must not replace the
  // other side's report.
  await phone.fault(PERIOD, { late: 2000 }, 1)
  await button(phone, 'Previous Week').tap()
  await button(phone, 'Left (Me)').tap()
  await button(phone, 'Right').tap()
  // Changing the side also leads to the newest week, not to the older one that was asked for.
  await expect(date(phone)).toHaveText('Last Week Right')
  await expect(score(phone)).toBeVisible()
  await phone.pass(3000)
  await expect(date(phone)).toHaveText('Last Week Right')
  // The chosen side is kept when the user changes from week to month.
  await button(phone, 'Month').tap()
  await expect(date(phone)).toHaveText('Last Month Right')
})

test('a friend’s weeks can be read like one’s own', async ({ phone }) => {
  await phone.screen.getByText('Me', { exact: true }).tap()
  await phone.screen.getByText('Friends').tap()
  await phone.screen.getByText('Chloé').tap()
  await button(phone, 'Week').tap()
  await expect(date(phone)).toHaveText('Last Week')
  await says(phone, 'Chloé’s report')
  await button(phone, 'Previous Week').tap()
  await expect(date(phone)).toHaveText(/\d{4}$/)
})

test.describe('a user without a weekly or monthly report', () => {
  test.use({ user: 'nina@example.com' })

  test('reads that on the home page, and in the report when the first ones come', async ({ phone }) => {
    await openWeek(phone)
    await says(phone, 'No weekly report so far')
    await openMonth(phone)
    await says(phone, 'No monthly report so far')
    await button(phone, /^Daily Report/).tap()
    await button(phone, 'Week').tap()
    await expect(date(phone)).toHaveText('This Week')
    await says(phone, 'The current week is not over yet')
    // The unfinished week is the only one, so there is nothing to go back to.
    await expect(button(phone, 'Previous Week')).toBeHidden()
  })
})

test.describe('on a phone without a login', () => {
  test.use({ user: '' })

  test('a shared week is shown alone', async ({ phone }) => {
    // Waits until the app has started without a login, before it is started again with the shared
    // link.
    await expect(button(phone, 'Accept')).toBeVisible()
    // The friend's data travels as JSON inside the route, so it must be encoded: the quotes and
    // the accented letter would not fit into a query otherwise.
    const friend = JSON.stringify({ userId: 1004, nickname: 'Chloé' })
    await phone.restart({
      route: `/report?userId=1004&reportType=week&friend=${encodeURIComponent(friend)}`,
      params: {},
    })
    await expect(date(phone)).toHaveText('Last Week')
    await expect(score(phone)).toBeVisible()
    await expect(button(phone, 'Previous Week')).toBeHidden()
    await expect(button(phone, 'Select Your Reports')).toBeHidden()
  })
})

test('the page stays correct after a refused, a missing and a late answer', async ({ phone }) => {
  await home(phone)
  // Only one request is refused, so Retry gets the report.
  await phone.fault(PERIOD, { refuse: 1001 }, 1)
  await openWeek(phone)
  await says(phone, 'Please log in again.')
  await button(phone, 'Retry').tap()
  await expect(date(phone)).toHaveText('Last Week')

  // This request gets no answer at all. After 15 seconds the app must have given up, and the
  // heading must still name the report that is on the page.
  await phone.fault(PERIOD, { silent: true }, 1)
  await button(phone, 'Previous Week').tap()
  await phone.pass(15_000)
  await says(phone, 'No Network Connection')
  await expect(date(phone)).toHaveText('Last Week')

  // The user leaves for the day report before the week's answer comes. When it arrives after 2
  // seconds, it must not replace the day.
  await phone.fault(PERIOD, { late: 2000 }, 1)
  await button(phone, 'Previous Week').tap()
  await button(phone, 'Day').tap()
  await expect(date(phone)).toHaveText('Yesterday')
  await phone.pass(3000)
  await expect(date(phone)).toHaveText('Yesterday')
})

/** Opens each tab and the charts of week and month. */
const goRound = ({ screen }: PhoneInHand, times: number) =>
  screen.locator('html').evaluate(async (_, times) => {
    // Looks once per frame and has no limit of its own, so an element that never comes ends in the
    // time limit of the test.
    const until = async (found: () => unknown) => {
      while (!found()) await new Promise(requestAnimationFrame)
    }
    const find = (selector: string) => document.querySelector<HTMLElement>(selector)
    await until(() => find('.report-tabs'))
    for (let round = 0; round < times; round++) {
      // The day comes last, so the first click of the next round is a real change of tab. After
      // `openMonth` the first click is one too, because the week comes first.
      for (const [tab, view] of [
        [2, '.period-cards'],
        [3, '.period-cards'],
        [1, '.night-report'],
      ]) {
        find(`.report-tabs :nth-child(${tab})`)?.click()
        // Week and month share the class of their cards, so the cards alone could still be those
        // of the tab before. The selected tab must fit as well.
        await until(() => find(`.report-tabs :nth-child(${tab})[aria-current]`) && find(`${view} .toggle`))
        // The night report has no such cards, so there is no chart to open.
        if (!find('.period-cards')) continue
        find('.period-cards .toggle')?.click()
        await until(() => find('.report-chart'))
        find('.report-chart')?.scrollIntoView()
        await until(() => find('.report-chart canvas'))
      }
    }
  }, times)

test('fifty rounds through the tabs leave no objects in memory', { tag: '@long' }, async ({ phone, page }) => {
  await expectNoLeaks(phone, page, async (times) => {
    await openMonth(phone)
    await goRound(phone, times)
    // Returns to the home page, where `openMonth` finds its button, so the whole tour can be run
    // again.
    await button(phone, 'Back').tap()
    await says(phone, /BPM|Left Bed/)
  })
})
