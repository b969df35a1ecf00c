/*
 * Edits the personal data on the profile page and compares it with the user's record on the
 * simulated server. Changes are saved when the page is left, so each test ends its edits by going
 * back and only then looks at the result. `choose` works the pickers, `account` reads the record,
 * and `edits` lists the account requests that were sent, which shows when nothing was saved.
 */
import { field, row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const ANNA = 1001

// Wheels and sheets must also work when the user has switched off animations on the phone.
test.use({ user: 'anna@example.com', contextOptions: { reducedMotion: 'reduce' } })
test.slow()

async function openProfile(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.locator('.me').tap()
  await says(phone, 'Personal Info')
}

/** Chooses a value in a picker, one column after the other. */
async function choose(phone: PhoneInHand, what: string, ...texts: string[]) {
  await row(phone, what).tap()
  for (const text of texts) await phone.screen.locator('.van-picker').getByText(text, { exact: true }).tap()
  await tap(phone, 'Done')
}

const account = (phone: PhoneInHand) => phone.world(({ server }, id) => server.accounts.user(id), ANNA)
/**
 * Lists the names of messages that belong to the user's account, so an empty list means that no
 * change was sent.
 */
const edits = (phone: PhoneInHand) =>
  phone.world(({ faults }) => [...faults.messages.keys()].filter((name) => name.startsWith('/pro/account/user/')))

test('picture, name and body data are saved, in the units that the user has chosen', async ({ phone }) => {
  // The picture must be set before the tap on the gallery, which then delivers it.
  await phone.world((world) => {
    world.phone.nextPicture = 'cat'
  })
  await openProfile(phone)
  await tap(phone, 'Camera')
  await tap(phone, 'Get from Gallery')
  await expect(phone.screen.locator('.person img')).toHaveAttribute('src', /cat/)
  await field(phone, 'Nickname').fill('Anna-Maria')
  await choose(phone, 'Birthday', '13')
  // The unit is chosen first, because the values on offer depend on it.
  await choose(phone, 'Height', 'ft,in', "5'7''")
  await choose(phone, 'Weight', 'lb', '133')
  await phone.pressBack()
  await says(phone, 'Successful!')
  await expect(phone.screen.locator('.me')).toContainText('Anna-Maria')

  const { user, userExt } = await account(phone)
  // The server holds whole centimetres and kilograms whatever the unit: 5'7'' is 170.18 cm and is
  // stored as 171, 133 lb is 60.3 kg and is stored as 60.
  expect(user).toMatchObject({ nickname: 'Anna-Maria', birthday: '1990-05-13 00:00:00', height: 171, weight: 60 })
  expect(userExt).toMatchObject({ heightType: 2, weightType: 2 })
  await phone.restart()
  await openProfile(phone)
  // The values are now worked out from the stored ones. 171 cm is 67.3 inches and gives 5'7''
  // again, but 60 kg is 132.3 lb, so the weight reads 132 and not the 133 that was chosen.
  for (const text of ['1990-05-13', "5'7''ft,in", '132lb']) await says(phone, text)
})

test('opening and closing the profile changes nothing', async ({ phone }) => {
  await phone.world(({ server }, id) => {
    // With these fields empty the page has to show substitutes, such as the login name as
    // nickname. They must not be saved just because they were shown.
    Object.assign(server.accounts.user(id).user, { nickname: '', gender: 0, height: 0 })
  }, ANNA)
  // The app has started with the old data, so it must load the record again.
  await phone.restart()
  await openProfile(phone)
  await expect(field(phone, 'Nickname')).toHaveValue('anna@example.com')
  await row(phone, 'Height').tap()
  await phone.screen.getByText('Cancel').tap()
  await tap(phone, 'Back')
  await expect(tab(phone, 'Me')).toBeVisible()
  expect(await edits(phone)).toEqual([])
})

test('what the server refuses is not saved, and the user reads why', async ({ phone }) => {
  await openProfile(phone)
  await field(phone, 'Nickname').fill('Nobody')
  await phone.fault('/pro/account/user/edit', { refuse: 1005 }, 1)
  await tap(phone, 'Back')
  await says(phone, 'Something is missing or wrong.')
  // The list shows the old name again, so the refused one is not kept on the phone either.
  await expect(phone.screen.locator('.me')).toContainText('Anna')
})
