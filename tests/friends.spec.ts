/*
 * Plays both sides of a friendship: the user's steps go through the screen with the helpers of
 * ./hand, while the other person acts inside the simulated world through phone.world. The same way
 * leads to the push messages and to what the server has stored, so a test can compare the screen
 * with the server. Each test begins with Chloé as the only friend, and the requests come from
 * Noah.
 */
import { field, row, says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

test.use({ user: 'anna@example.com' })
// Gives each test of this file three times the usual time limit.
test.slow()

/** Another user does something with their own phone. */
const otherUser = (phone: PhoneInHand, does: string) =>
  phone.world(({ things }, does) => {
    const control = things.flatMap(({ controls }) => controls).find(({ name }) => name === does)
    // The name must match a button exactly. Otherwise nothing is pressed and no error is raised,
    // and the test stops only where it waits for the result.
    if (control?.kind === 'button') control.press()
  }, does)

/** Taps the latest push message. */
const openMessage = async (phone: PhoneInHand) =>
  phone.restart(await phone.world(({ letters }) => letters.at(-1)?.opens))

async function openFriends(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await row(phone, 'Friends').tap()
  await says(phone, 'Mine Friends')
}

/**
 * The names in the server's order. The name that the user has given to a friend comes first, and
 * an empty one falls back to the friend's own nickname.
 */
const friends = (phone: PhoneInHand) =>
  phone.world(({ server }) => server.friends.of(1001).map(({ nickname, remarkName }) => remarkName || nickname))

test.describe('friends', () => {
  test('a friend request opens from its push message, and the new friend’s report shows the nickname that the user has set', async ({
    phone,
  }) => {
    await expect(tab(phone, 'Home')).toBeVisible()
    await otherUser(phone, 'Asks to be a friend')
    await openMessage(phone)
    await tap(phone, 'Accept Noah')
    await says(phone, 'Mine Friends')
    expect(await phone.world((world) => world.phone.visible)).toBe(true)

    await row(phone, 'Noah').tap()
    await says(phone, 'Noah’s report')
    await tap(phone, 'Personal Information')
    await field(phone, 'Screen Name').fill('Next door')
    // There is no button to save. Leaving the page is enough to keep the new name.
    await phone.pressBack()
    await says(phone, 'Next door’s report')
    await tap(phone, 'Back')
    await expect(row(phone, 'Next door')).toBeVisible()
    // The screen alone could show a name that was never sent, so this asks the server too.
    expect(await friends(phone)).toEqual(['Chloé', 'Next door'])
    await tap(phone, 'Back')
    // The app was started on the page of the message, so there is no screen behind the list and
    // Back closes the app.
    await expect.poll(() => phone.world((world) => world.phone.closed)).toBe(true)
  })

  test('a new request has a red mark, which is gone after the request was read', async ({ phone }) => {
    const marks = phone.screen.locator('.red-mark')
    await expect(tab(phone, 'Home')).toBeVisible()
    await otherUser(phone, 'Asks to be a friend')
    await openFriends(phone)
    await expect(marks).toHaveCount(1)
    await row(phone, 'New Friends').tap()
    await tap(phone, 'Accept Noah')
    // One row only: the accepted request doesn't stay in the list beside the new friend.
    await expect(row(phone, 'Noah')).toHaveCount(1)
    await expect(marks).toHaveCount(0)
    await says(phone, 'Mine Friends')
  })

  test('a user can be found by account and asked to be a friend, but not oneself', async ({ phone }) => {
    await openFriends(phone)
    await tap(phone, 'Add New Friend')
    const search = async (name: string) => {
      await field(phone, 'Email').fill(name)
      await field(phone, 'Email').press('Enter')
    }
    // A phone number is no valid account here, so the search ends with a message about the format.
    await search('+86 13800001111')
    await says(phone, 'Incorrect Account Format')
    await search('anna@example.com')
    await says(phone, 'Nickname')
    // One's own account is found and its nickname shown, but without the button. The exact name
    // keeps other buttons that contain "Add" out of this check.
    await expect(phone.screen.getByRole('button', { name: 'Add', exact: true })).toBeHidden()
    await tap(phone, 'Back')
    await search('ben@example.com')
    await tap(phone, 'Add')
    await says(phone, 'Request sent.')
    await tap(phone, 'confirm')
    await expect(field(phone, 'Email')).toBeVisible()
    expect(await phone.world(({ server }) => server.friends.waiting(1002).length)).toBe(1)
  })

  test('when the list of friends can’t be loaded, the page doesn’t say that there are none', async ({ phone }) => {
    await expect(tab(phone, 'Me')).toBeVisible()
    // The network goes only after the app has started, so that just the list of friends fails to
    // load.
    await phone.world((world) => world.phone.change({ network: 0 }))
    await openFriends(phone)
    await says(phone, 'No Network Connection')
    // These words begin the text for an empty list, which the last test sees after its only friend
    // was deleted.
    await expect(phone.screen.getByText('Follow Friends')).toBeHidden()
  })

  test('a nickname that the server refuses is not shown, and a friendship ends for both users', async ({ phone }) => {
    await openFriends(phone)
    await row(phone, 'Chloé').tap()
    await tap(phone, 'Personal Information')
    await field(phone, 'Screen Name').fill('Sister')
    // Refuses one call only. It must be set before Back, because leaving the page sends the name.
    await phone.fault('/pro/account/friend/remark', { refuse: 1005 }, 1)
    await tap(phone, 'Back')
    await says(phone, 'Something is missing or wrong.')
    await says(phone, 'Chloé’s report')

    await tap(phone, 'Personal Information')
    await tap(phone, 'Delete')
    await tap(phone, 'confirm')
    await says(phone, 'Follow Friends, Understand Your Score Ranking')
    expect(await friends(phone)).toEqual([])
  })
})
