/*
 * Checks how the app starts: with and without consent, on several phone models, with files that
 * fail to load, at any route and without network. The tests share the phone fixture, whose `world`
 * runs a callback against the simulated world and whose `restart` opens the app again, if wanted
 * at a given route. Loops make one test for each model, file or language. Tests that provoke
 * errors announce them with `expectError` before they cause them.
 */
import type { Page } from '@playwright/test'
import type { PhoneModel } from '../sim/page/launch'
import { tab } from './hand'
import { expect, type PhoneInHand, test } from './phone'

/**
 * The simulated phone's own view of whether the app is shown. The tests poll it, because it may
 * turn true only some time after a start.
 */
const isVisible = (phone: PhoneInHand) => phone.world((world) => world.phone.visible)

test('only the first start asks for the privacy consent', async ({ phone }) => {
  const accept = phone.screen.getByRole('button', { name: 'Accept' })
  await accept.tap()
  await expect(accept).toBeHidden()
  // The consent was given before this restart, so the log-in button has to appear without the
  // question. Waiting for that button first keeps the last check from passing on a page that is
  // still empty.
  await phone.restart()
  await expect.poll(() => isVisible(phone)).toBe(true)
  await expect(phone.screen.getByRole('button', { name: 'Log in' })).toBeVisible()
  await expect(accept).toBeHidden()
})

test('without consent the app closes, and asks again at the next start', async ({ phone }) => {
  const decline = phone.screen.getByRole('button', { name: 'Not to use' })
  await decline.tap()
  await expect.poll(() => phone.world((world) => world.phone.closed)).toBe(true)
  await phone.restart()
  await expect(decline).toBeVisible()
})

const phones: Partial<PhoneModel>[] = [
  { system: 'Android' },
  { system: 'IOS' },
  { system: 'IOS', useURLIntercept: '1' },
]
for (const model of phones) {
  // The values make the title, for example "with IOS, 1" for the last model.
  test.describe(`with ${Object.values(model).join(', ')}`, () => {
    test.use({ model })

    test('phone and app understand each other', async ({ phone }) => {
      await expect.poll(() => isVisible(phone)).toBe(true)
      expect(await phone.world((world) => world.phone.mainPages)).toContain('start')
    })
  })
}

/** The file can't be read at first. The app asks for it twice at each try: to load it early, and to run it. */
async function failOnce(page: Page, file: RegExp) {
  // The counter belongs to one call, so each file that is passed in fails twice by itself.
  // Requests 0 and 1 are aborted and request 2 goes through: the whole first try fails, and the
  // second one succeeds.
  let requests = 0
  await page.route(file, (route) => (requests++ < 2 ? route.abort() : route.continue()))
}

// The patterns match the file names of the built app, up to the hyphen. When a screen or text file
// gets another name, its pattern must follow, or nothing is aborted and the test no longer tries a
// failure.
for (const [what, file] of [
  ['the texts', /\/en_us-/],
  ['the first screen', /\/sign-in-.*js/],
] as const) {
  test(`the app also starts when the file with ${what} can’t be read at first`, async ({ phone, page }) => {
    phone.expectError(/Failed to (load|fetch)/)
    await failOnce(page, file)
    await phone.restart()
    await expect(phone.screen.getByRole('button', { name: 'Accept' })).toBeVisible()
    await expect.poll(() => isVisible(phone)).toBe(true)
  })
}

for (const { language, terms, privacy } of [
  { language: 'en-us', terms: 'Terms of Use', privacy: 'Privacy Policy' },
  // Its privacy notice has no links.
  { language: 'zh-hk', terms: '《使用條款》', privacy: '《隱私政策》' },
]) {
  test.describe(`in ${language}`, () => {
    test.use({ model: { language } })

    test('both documents can be read before the user agrees, also by keyboard', async ({ phone }) => {
      // Looks at the newest address that the phone has opened outside the app. The second poll
      // therefore waits for the privacy document and isn't content with the terms opened before
      // it.
      const read = () => phone.world((world) => world.phone.elsewhere.at(-1)?.url)
      await phone.screen.getByRole('button', { name: terms }).tap()
      await expect.poll(read).toContain('terms')
      await phone.screen.getByRole('button', { name: privacy }).press('Enter')
      await expect.poll(read).toContain('privacy')
    })
  })
}

test.describe('for a user', () => {
  test.use({ user: 'anna@example.com' })

  test('a tap on a screen whose code can’t be loaded says so, and the next tap opens it', async ({ phone, page }) => {
    phone.expectError(/Failed to (load|fetch)/)
    // The route has to be in place before the first tap on "Configure", which is what asks for
    // this file. The first tap uses up both aborted requests, so the second tap finds the file.
    await failOnce(page, /\/account-settings-.*js/)
    await tab(phone, 'Me').tap()
    await phone.screen.getByText('Configure').tap()
    await expect(phone.screen.getByText('The page could not be loaded')).toBeVisible()
    await phone.screen.getByText('Configure').tap()
    await expect(phone.screen.getByText('Current Version')).toBeVisible()
  })

  test('devices and charts whose files can’t be read at first appear later', async ({ phone, page }) => {
    phone.expectError(/Failed to (load|fetch)/)
    for (const file of [/\/devices-.*js/, /\/library-.*js/]) await failOnce(page, file)
    await phone.restart()
    await expect(phone.screen.getByRole('heading', { name: 'Smart Mattress' })).toBeVisible()
    await phone.screen.getByText('Daily Report').tap()
    await expect(phone.screen.locator('.report-chart canvas').first()).toBeVisible()
  })

  test('a week is loading until its file can be read', async ({ phone, page }) => {
    phone.expectError(/Failed to (load|fetch)/)
    // A switch instead of a count: however often the app asks, the file stays unreadable until the
    // test has seen the loading text. Nothing is tapped after the switch, so the app has to try
    // again by itself.
    let isReadable = false
    await page.route(/\/PeriodView-.*js/, (route) => (isReadable ? route.continue() : route.abort()))
    await phone.restart()
    await phone.screen.getByText('Daily Report').tap()
    await phone.screen.getByRole('button', { name: 'Week', exact: true }).tap()
    await expect(phone.screen.getByText('Loading…')).toBeVisible()
    isReadable = true
    await expect(phone.screen.getByText('Last Week')).toBeVisible()
  })

  test('the phone can open any screen, and a damaged address leads home', async ({ phone }) => {
    phone.expectError(/TypeError/)
    await expect(tab(phone, 'Home')).toBeVisible()
    await phone.restart({ route: '/selectdevice', params: {} })
    await expect(phone.screen.getByText('Add Device Manually')).toBeVisible()
    await expect.poll(() => isVisible(phone)).toBe(true)
    // The app was started directly at this screen, so there is no earlier one to return to, and
    // going back must still lead home.
    await phone.pressBack()
    await expect(tab(phone, 'Home')).toBeVisible()
    // These routes are opened without the data they need, or with a device type or user that
    // doesn't fit. Each must end at the home page, and the phone must show the app.
    for (const route of [
      '/r600detail',
      '/ql461Index/id?deviceType=38',
      '/tcpupgrade?deviceType=none',
      '/FriendDetail?user=7',
      '/sharemanager',
      // They would overwrite the profile.
      '/userinfo',
      '/userHeightWeight',
    ]) {
      await phone.restart({ route, params: {} })
      // The route is the message of the check, so a failure tells which address caused it.
      await expect(tab(phone, 'Home'), route).toBeVisible()
      await expect.poll(() => isVisible(phone)).toBe(true)
    }
  })
})

test.describe('for a user without devices', () => {
  test.use({ user: 'noah@example.com' })

  test('a page that opens without network says so, and loads when the network is back', async ({ phone }) => {
    await expect(tab(phone, 'Home')).toBeVisible()
    await phone.world((world) => world.phone.change({ network: 0 }))
    await phone.restart({ route: '/index', params: {} })
    await expect(phone.screen.getByText('No Network Connection')).toBeVisible()
    // Only the network changes here. The page must notice this and load without a tap or a
    // restart.
    await phone.world((world) => world.phone.change({ network: 2 }))
    await expect(phone.screen.getByText("You haven't added any devices yet")).toBeVisible()
  })
})
