/*
 * Tests the sleep report from the user's side: they tap through the app on a simulated phone and
 * read what the screen then says. Small helpers turn the phone into a locator or an expectation,
 * and `phone.world` reaches behind the screen to change the simulated server, the devices or the
 * phone itself. `phone.pass` moves time on in milliseconds, so a whole night can go by within a
 * test. The date in the heading and the score are the usual evidence of which night, and whose, is
 * shown. Order matters in these tests: a fault or a change of network has to be in place before
 * the tap whose request it should meet.
 */
import { tab, tap } from './hand'
import { expectNoLeaks } from './leaks'
import { expect, type PhoneInHand, test } from './phone'

/** Anna sleeps on the left, Ben on the right. Chloé is her friend. */
const ANNA = 1001
/**
 * Her user number, needed to delete her nights on the server after she has sent a report.
 */
const CHLOE = 1004
const BED = 'R600000000038'
/**
 * The request that fetches a night. Tests give it a fault to make one answer late or refused.
 */
const NIGHT = '/pro/data/history/h5/query'

test.use({ user: 'anna@example.com' })

/**
 * Either text proves that the home page is there. `first()` is needed because several elements can
 * match, and Playwright refuses to judge more than one.
 */
const home = ({ screen }: PhoneInHand) => expect(screen.getByText(/BPM|Left Bed/).first()).toBeVisible()
const openReport = ({ screen }: PhoneInHand) => screen.getByText('Daily Report').tap()
/**
 * A string matches part of a text and ignores case, so choose one that doesn't occur elsewhere on
 * the page.
 */
const says = ({ screen }: PhoneInHand, text: string | RegExp) => expect(screen.getByText(text).first()).toBeVisible()
/**
 * `exact` asks for the whole name in the same case. Without it 'Day' would also match a button
 * named 'Today'. It has no effect on a regular expression.
 */
const button = ({ screen }: PhoneInHand, name: string | RegExp) => screen.getByRole('button', { name, exact: true })
/**
 * The heading holds the date, with the side behind it when the partner's half is shown, as in
 * 'Yesterday Right'. Since `toHaveText` compares the whole text, a plain 'Yesterday' also proves
 * that no side is named.
 */
const date = ({ screen }: PhoneInHand) => screen.getByRole('navigation').getByRole('heading')
const score = ({ screen }: PhoneInHand) => screen.locator('.score-ring strong')

test('a night shows its score, the reasons for lost points, and the heart rate', async ({ phone }) => {
  const { screen } = phone
  await openReport(phone)
  await expect(date(phone)).toHaveText('Yesterday')
  await says(phone, 'Superb')
  await screen.getByRole('button', { name: /^Duration/ }).tap()
  await says(phone, 'Go to bed earlier.')
  await button(phone, 'confirm').tap()

  await button(phone, 'Heart Rate').tap()
  // The section is found by the button inside it, so the chart, the status and the question below
  // all belong to the heart rate and not to another card.
  const card = screen.locator('section').filter({ has: button(phone, 'Heart Rate') })
  const chart = card.getByRole('img')
  await expect(chart.locator('canvas')).toBeVisible()
  await card.locator('.report-chart').tap()
  // Matches '03:15 58bpm', for example. The rate must have exactly two digits, so 100 would fail.
  await expect(card.getByRole('status')).toHaveText(/^\d\d:\d\d\s+\d\dbpm$/)
  await card.getByRole('button', { name: 'What Is It?' }).tap()
  await says(phone, 'In sleep most adults have 50 to 70 beats a minute.')
})

test('a report that stayed open overnight shows last night in the morning', async ({ phone }) => {
  await home(phone)
  await openReport(phone)
  await expect(date(phone)).toHaveText('Yesterday')
  await tap(phone, 'Select Your Reports')
  // Records a new night while the calendar is open: nine hours asleep, then the bed is left and
  // one more hour passes.
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
  await phone.pass(9 * 3600_000)
  await phone.world(({ devices }, bed) => devices.find(bed).move('away'), BED)
  await phone.pass(3600_000)
  // The heading reads 'Yesterday' before and after this night, so it can't show the change.
  // Another text has to prove that the report was replaced.
  await says(phone, '20:30')
  // The calendar is still open.
  await expect(phone.screen.getByRole('dialog')).toBeFocused()
  // Going back closes the calendar and leaves the report open, which is why the heading can still
  // be read afterwards.
  await phone.pressBack()
  await expect(date(phone)).toHaveText('Yesterday')
})

test('a report that was open in the background overnight shows last night as soon as there is a network', async ({
  phone,
}) => {
  await home(phone)
  await openReport(phone)
  await expect(date(phone)).toHaveText('Yesterday')
  await phone.world(({ phone }) => phone.background())
  // The network goes before the night begins and stays away until the app is in front again, so
  // the report can't fetch the new night earlier.
  await phone.world(({ phone }) => phone.change({ network: 0 }))
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
  await phone.pass(9 * 3600_000)
  await phone.world(({ devices }, bed) => devices.find(bed).move('away'), BED)
  await phone.pass(3600_000)
  await phone.world(({ phone }) => phone.foreground())
  // Still the old night. A day has passed, so it is no longer 'Yesterday' and appears with its
  // full date.
  await expect(date(phone)).toHaveText('Nov.11,2025')
  // Nothing is tapped between here and the next check: the return of the network alone must bring
  // the new night.
  await phone.world(({ phone }) => phone.change({ network: 2 }))
  await expect(date(phone)).toHaveText('Yesterday')
})

test('the page can be scrolled with a finger on a chart', async ({ phone, page }) => {
  await openReport(phone)
  const chart = phone.screen.locator('.report-chart').first()
  await chart.scrollIntoViewIfNeeded()
  const { x = 0, y = 0 } = (await chart.boundingBox()) ?? {}
  // Playwright's own touchscreen can tap but not drag, so the events go through the DevTools
  // protocol, which ties this test to Chromium.
  const finger = await page.context().newCDPSession(page)
  // The finger starts 99 pixels inside the top left corner of the chart and moves up by `up`. With
  // the chart at y = 300 it goes from 399 to 259 when `up` is 140. The protocol wants an empty
  // list of points at the end of a touch.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', up = 0) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: x + 99, y: y + 99 - up }],
    })
  await touch('touchStart')
  for (const up of [20, 60, 100, 140]) await touch('touchMove', up)
  await touch('touchEnd')
  // Measures how far the chart has moved up: from y = 300 to 200 gives 100, which is enough. A
  // missing box counts as no movement, so the poll goes on. The finger travels 140 pixels, but the
  // page needn't follow it all the way.
  await expect.poll(async () => y - ((await chart.boundingBox())?.y ?? y)).toBeGreaterThan(60)
})

test('the user goes from night to night, and chooses one in the calendar', async ({ phone }) => {
  await openReport(phone)
  const newest = await score(phone).innerText()
  await expect(button(phone, 'Next Night')).toBeHidden()
  await button(phone, 'Previous Night').tap()
  await expect(date(phone)).toHaveText(/^\w+\.\d\d,\d{4}$/)
  await button(phone, 'Next Night').tap()
  await expect(date(phone)).toHaveText('Yesterday')

  await button(phone, 'Select Your Reports').tap()
  const calendar = phone.screen.getByRole('dialog')
  await calendar.getByRole('button').first().tap()
  // Days have names that begin with their number and a comma. Days that can't be chosen are
  // disabled and left out.
  const night = calendar.getByRole('button', { name: /^\d+, /, disabled: false }).first()
  // The heading writes days with two digits, so '7' becomes '07' and is found as '.07,'. The text
  // is read before the tap, while the calendar is surely there.
  const day = (await night.innerText()).padStart(2, '0')
  await night.tap()
  await expect(date(phone)).toContainText(`.${day},`)
  await button(phone, 'Select Your Reports').tap()
  await button(phone, 'Recent').tap()
  await expect(score(phone)).toHaveText(newest)
})

test('after a change of the bed side a late answer for the other side is not shown', async ({ phone }) => {
  await home(phone)
  await openReport(phone)
  const own = await score(phone).innerText()
  // Holds back one answer for two seconds. It hits the request for the previous night on Anna's
  // own side, while the request for the right side, made after it, is answered without delay.
  await phone.fault(NIGHT, { late: 2000 }, 1)
  await button(phone, 'Previous Night').tap()
  await button(phone, 'Left (Me)').tap()
  await button(phone, 'Right').tap()
  await expect(score(phone)).toBeVisible()
  const theirs = await score(phone).innerText()
  // Longer than the two seconds of the fault, so the late answer has arrived by now. Date and
  // score must still be those of the right side.
  await phone.pass(3000)
  await expect(date(phone)).toHaveText('Yesterday Right')
  await expect(score(phone)).toHaveText(theirs)
  await button(phone, 'Right').tap()
  await button(phone, 'Left (Me)').tap()
  await expect(score(phone)).toHaveText(own)
})

/**
 * Runs inside the document that holds the app, so that document is reloaded and not the world
 * around it.
 */
const reload = ({ screen }: PhoneInHand) => screen.locator('html').evaluate(() => location.reload())

test('after a reload the partner’s side can still be seen', async ({ phone }) => {
  await home(phone)
  await openReport(phone)
  await says(phone, 'Superb')
  await reload(phone)
  await button(phone, 'Left (Me)').tap()
  // Must close the choice of sides and stay on the report. The next taps prove it by opening the
  // choice again.
  await phone.pressBack()
  await expect(button(phone, 'Right')).toBeHidden()
  await button(phone, 'Left (Me)').tap()
  await button(phone, 'Right').tap()
  await expect(date(phone)).toHaveText('Yesterday Right')
})

test('after a reload a friend’s nights still have the friend’s name', async ({ phone }) => {
  await tab(phone, 'Me').tap()
  await phone.screen.getByText('Friends').tap()
  await phone.screen.getByText('Chloé').tap()
  await says(phone, 'Chloé’s report')
  await reload(phone)
  await says(phone, 'Mine Friends')
})

test('a night counts as read after it was opened, also when its analysis begins later than the night', async ({
  phone,
}) => {
  await home(phone)
  await phone.world(({ server }, user) => {
    // The last night in the server's list. A user without nights has none, hence the check below.
    const night = server.nights.of(user).at(-1)
    if (night) night.analysis.startTime += 300
  }, ANNA)
  // The app starts again so that it loads the changed night. 'NEW' has to be seen first, or its
  // absence at the end would prove nothing.
  await phone.restart()
  await says(phone, 'NEW')
  await openReport(phone)
  await says(phone, 'Superb')
  await button(phone, 'Back').tap()
  // A text also counts as hidden while its page is still missing, so the home page is awaited
  // before the mark is looked for.
  await home(phone)
  await expect(phone.screen.getByText('NEW')).toBeHidden()
})

test('the page says why a night can’t be loaded, and keeps the last one when the next fails', async ({ phone }) => {
  await home(phone)
  await phone.world((world) => world.phone.change({ network: 0 }))
  await openReport(phone)
  // The home page shows the same message.
  await expect(phone.screen.getByRole('heading', { name: 'No Network Connection' })).toBeVisible()
  // Set while the phone is offline, so it meets the first request after the network returns. The 1
  // limits it to that request, and 'Retry' succeeds. Here 1001 is the code of the refusal, not
  // Anna's number.
  await phone.fault(NIGHT, { refuse: 1001 }, 1)
  await phone.world((world) => world.phone.change({ network: 2 }))
  await says(phone, 'Please log in again.')
  await button(phone, 'Retry').tap()
  await expect(date(phone)).toHaveText('Yesterday')
  await phone.world((world) => world.phone.change({ network: 0 }))
  // A night is loaded this time, so the failure may only add a message: date and score stay as
  // they were.
  await button(phone, 'Previous Night').tap()
  await says(phone, 'No Network Connection')
  await expect(date(phone)).toHaveText('Yesterday')
  await expect(score(phone)).toBeVisible()
})

test('a user without nights sees a report that is marked as a sample, with an explanation', async ({ phone }) => {
  await phone.world((world, user) => world.server.nights.forget(user), ANNA)
  await home(phone)
  await openReport(phone)
  await expect(date(phone)).toHaveText('Simulation Data')
  await button(phone, 'Find out Why').tap()
  await says(phone, 'Why is there no report?')
})

/** Taps the latest push message. */
const openMessage = async (phone: PhoneInHand) =>
  phone.restart(await phone.world(({ letters }) => letters.at(-1)?.opens))

test('a push message opens the report, and going back closes the app', async ({ phone }) => {
  await home(phone)
  await phone.world(({ server }, user) => server.push(server.accounts.user(user), 'report'), ANNA)
  await openMessage(phone)
  await expect(date(phone)).toHaveText('Yesterday')
  // The state of the simulated phone isn't an element that Playwright can wait for, so it is asked
  // repeatedly.
  await expect.poll(() => phone.world((world) => world.phone.visible)).toBe(true)
  // The app was started by the message and has no home page behind the report, so going back
  // closes it.
  await button(phone, 'Back').tap()
  await expect.poll(() => phone.world((world) => world.phone.closed)).toBe(true)
})

test('the report that a friend has sent opens, until the friend has no nights any more', async ({ phone }) => {
  const { screen } = phone
  await home(phone)
  const send = () =>
    phone.world(({ things }) => {
      // Hides the helper `button` inside this function. If the thing or its control is missing,
      // nothing is pressed and no message is sent.
      const [button] = things.find(({ name }) => name === 'Chloé, another user')?.controls ?? []
      if (button?.kind === 'button') button.press()
    })
  await send()
  await openMessage(phone)
  await says(phone, 'Chloé’s report')
  await expect.poll(() => phone.world((world) => world.phone.visible)).toBe(true)
  await says(phone, 'Snore Analysis')
  await button(phone, 'Previous Night').tap()
  await says(phone, 'Monitoring Time')
  await expect(button(phone, 'Help')).toBeHidden()

  // The same message is opened a second time, now that the night it leads to is gone.
  await phone.world((world, user) => world.server.nights.forget(user), CHLOE)
  await openMessage(phone)
  await says(phone, 'No Report')
  await expect(screen.locator('.night-report')).toBeHidden()
})

test.describe('a user who wants the report of a night that is still being recorded', () => {
  test.beforeEach(async ({ phone }) => {
    await tab(phone, 'Device').tap()
    await phone.world(({ devices }, bed) => devices.find(bed).move('awake'), BED)
    // Eight hours in bed without a move to 'away', so the recording is still running when the test
    // begins.
    await phone.pass(8 * 3600_000)
    await tab(phone, 'Home').tap()
  })

  test('gets it as soon as the server has analysed it', async ({ phone }) => {
    await button(phone, 'View Report Now').tap()
    await says(phone, 'Sleep Report is syncing')
    await phone.pass(15_000)
    await expect(date(phone)).toHaveText('Today')
    await expect(phone.screen.getByText('Sleep Report is syncing')).toBeHidden()
  })

  test('can go back to sleep, and changing tabs doesn’t end the new recording', async ({ phone }) => {
    // Counts the commands to end a recording that the bed has received so far.
    const ends = () =>
      phone.world(
        ({ devices }, bed) => devices.find(bed).sent.filter(({ operation }) => operation === 'stopCollect').length,
        BED,
      )
    await button(phone, 'View Report Now').tap()
    await says(phone, 'Sleep Report is syncing')
    await phone.pass(15_000)
    await expect(date(phone)).toHaveText('Today')
    await button(phone, 'Week').tap()
    await says(phone, 'Last Week')
    await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
    await phone.pass(20 * 60_000)
    await button(phone, 'Day').tap()
    await expect(date(phone)).toHaveText('Today')
    await phone.pass(15_000)
    // The one command came from 'View Report Now'. A second would mean that going to 'Week' and
    // back had ended the recording begun since.
    expect(await ends()).toBe(1)
  })

  test('isn’t taken away from an older night when last night arrives late', async ({ phone }) => {
    await button(phone, 'View Report Now').tap()
    await says(phone, 'Sleep Report is syncing')
    await phone.pass(2000)
    // Two seconds after the request the night is still on its way. Without power the bed can't
    // deliver it, and the page gives up waiting.
    await phone.world(({ devices }, bed) => devices.find(bed).pullPlug(), BED)
    await phone.pass(40_000)
    await expect(phone.screen.getByText('Sleep Report is syncing')).toBeHidden()
    await button(phone, 'Previous Night').tap()
    // A heading that ends with a year belongs to an older night, as the latest ones read 'Today'
    // or 'Yesterday'. The same check after the bed is back shows that the user was left there.
    await expect(date(phone)).toHaveText(/\d{4}$/)
    await phone.world(({ devices }, bed) => devices.find(bed).plugIn(), BED)
    await phone.pass(60_000)
    await expect(date(phone)).toHaveText(/\d{4}$/)
    // The first tap leads to the night that was newest before, the second to the one that arrived
    // late.
    await button(phone, 'Next Night').tap()
    await button(phone, 'Next Night').tap()
    await expect(date(phone)).toHaveText('Today')
  })

  test('reads that the mattress is offline', async ({ phone }) => {
    await phone.fault('r600TcpApi.stopCollect', { refuse: 11 })
    await button(phone, 'View Report Now').tap()
    await says(phone, 'Smart Mattress Is Not Connected')
  })
})

/** Opens the report, waits for its chart and goes back. */
const visit = ({ screen }: PhoneInHand, times: number) =>
  screen.locator('html').evaluate(async (_, times) => {
    // Looks once per animation frame and has no limit of its own. If the element never comes, the
    // time limit of the test ends the wait.
    const until = async (found: () => unknown) => {
      while (!found()) await new Promise(requestAnimationFrame)
    }
    // Searches anew at each call. No element is kept in a variable, so the loop itself doesn't
    // hold removed pages in memory.
    const find = (selector: string) => document.querySelector<HTMLElement>(selector)
    for (let visit = 0; visit < times; visit++) {
      await until(() => find('.report-rows .name'))
      find('.report-rows .name')?.click()
      await until(() => find('.report-chart'))
      find('.report-chart')?.scrollIntoView()
      await until(() => find('.report-chart canvas'))
      history.back()
      // Without this wait the next round could find the chart of the visit before and go back too
      // early.
      await until(() => !find('.report-chart'))
    }
  }, times)

test('fifty visits leave no objects in memory', { tag: '@long' }, async ({ phone, page }) => {
  // The number of visits comes from `expectNoLeaks`. Each series ends on the home page, so memory
  // is compared in the same state.
  await expectNoLeaks(phone, page, async (times) => {
    await visit(phone, times)
    await home(phone)
  })
})
