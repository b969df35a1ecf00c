/*
 * Follows passwords, phone numbers and login data through the account page, and checks that they
 * work where they are needed and don't appear where they could be read. The first group changes a
 * password, then makes a device and the app log in again. The second group creates its own account
 * in a simulated China, logs in by hand before each test and starts on the account page. Its
 * helpers build on each other: `addNumber` completes the form that `fillNumber` leaves open.
 */
import { accept, codeFor, field, fillLogIn, row, says, submit, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

// Triples the time limit of the tests in this file.
test.slow()

async function openAccount(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await row(phone, 'Account').tap()
  await says(phone, 'Delete Account')
}

/**
 * Enter in the last field submits the form, so callers only have to wait for the message that
 * follows.
 */
async function fillPasswords({ screen }: PhoneInHand, old: string, next: string) {
  // A loading layer blocks the form for a moment after a message.
  await expect(screen.locator('.loading')).toBeHidden()
  await screen.getByLabel('Old Password').fill(old)
  await screen.getByLabel('New Password').fill(next)
  await screen.getByLabel('New Password').press('Enter')
}

test.describe('a new password', () => {
  test.use({ user: 'anna@example.com' })

  test('is used for the mattress and at the next start, and is stored nowhere in the clear', async ({
    phone,
    page,
  }) => {
    // Collecting starts before the first password is typed, so the check at the end covers the
    // lines of each attempt.
    const console: string[] = []
    page.on('console', (line) => console.push(line.text()))
    await openAccount(phone)
    await row(phone, 'Change Password').tap()
    // Three attempts on the same form: a new password equal to the old one, a wrong old password,
    // and at last a valid pair. Only the third may succeed, because the first two leave the old
    // password in force.
    await fillPasswords(phone, 'moonlight1', 'moonlight1')
    await says(phone, 'Must Not Be Same as the Old Password')
    await fillPasswords(phone, 'moonlight2', 'sunrise77')
    await says(phone, 'The password is not right.')
    await fillPasswords(phone, 'moonlight1', 'sunrise77')
    await says(phone, 'Successful!')
    await says(phone, 'Delete Account')

    // Cutting the connection makes the device log in again, now after the change of password. User
    // 1001 among the connections shows that this login has worked.
    await phone.world(({ devices }) => devices.server.closeNode(devices.find('R600000000038')))
    await tap(phone, 'Back')
    await tab(phone, 'Home').tap()
    await phone.pass(15_000)
    // A connection that has not logged in yet gives undefined, so the list is polled until the
    // user's id is in it.
    const logins = () => phone.world(({ devices }) => [...devices.server.connections].map(({ login }) => login?.userId))
    await expect.poll(logins).toContain(1001)
    // A restart keeps the stored data, so reaching the Home tab shows that the app can log in with
    // what it stored after the change.
    await phone.restart()
    await expect(tab(phone, 'Home')).toBeVisible()
    const stored = await phone.world(() => JSON.stringify(localStorage))
    // The two word stems cover all passwords typed above, the wrong one included: moonlight1,
    // moonlight2 and sunrise77.
    expect(console.join() + stored).not.toMatch(/moonlight|sunrise/)
  })
})

test.describe('in China', () => {
  test.use({ model: { countryCode: 'CN' } })

  const li = { name: 'li@example.com', password: 'xingxing6' }
  const number = '13900002222'

  test.beforeEach(async ({ phone }) => {
    await phone.world(({ server }, { name, password }) => {
      const user = { nickname: '李', gender: 1, avatar: '', height: 170, weight: 60 }
      server.accounts.add({ names: [name], password, region: 'CN', country: 'CN', user })
      // The account and this entry are in place before the restart, which keeps stored data, so
      // the app starts with both.
      localStorage.setItem('APP_LOG_CONFIG', '{"native":true}')
    }, li)
    await phone.restart()
    await accept(phone)
    await submit(phone)
    await fillLogIn(phone, li)
    await submit(phone)
    await openAccount(phone)
  })

  // Stops before Done, so that a test can set a fault for the request that Done sends.
  async function fillNumber(phone: PhoneInHand) {
    await field(phone, 'Phone Number').fill(number)
    await tap(phone, 'Send')
    await says(phone, 'Verification Code Sent')
    // The server knows the number with its country code and a space, as in "+86 13900002222",
    // while the field takes it without.
    await field(phone, 'Verification Code').fill(await codeFor(phone, `+86 ${number}`))
  }

  async function addNumber(phone: PhoneInHand) {
    await fillNumber(phone)
    await tap(phone, 'Done')
    await expect(row(phone, 'Phone Number')).toContainText(number)
  }

  test('a user adds a phone number to the account with a code', async ({ phone }) => {
    await row(phone, 'Phone Number').tap()
    await field(phone, 'Phone Number').fill('12345')
    await tap(phone, 'Send')
    await says(phone, 'Incorrect Phone Number')
    // This number passes the check of its form, unlike 12345, but already belongs to another
    // account.
    await field(phone, 'Phone Number').fill('13800001111')
    await tap(phone, 'Send')
    await says(phone, 'There is an account with this name already.')
    await addNumber(phone)
    expect(await phone.world(({ server }, name) => server.accounts.named(name)?.names, li.name)).toContain(
      `+86 ${number}`,
    )
  })

  test('a number is shown as added when the server’s answer is late, and also when it is lost', async ({ phone }) => {
    await row(phone, 'Phone Number').tap()
    await fillNumber(phone)
    // The answer to the first Done is lost. After 30 seconds the same form must still accept a
    // second Done, whose answer comes 10 seconds late.
    await phone.fault('/pro/account/user/bind/step2', { lost: true }, 1)
    await tap(phone, 'Done')
    await phone.pass(30_000)
    await phone.fault('/pro/account/user/bind/step2', { late: 10_000 }, 1)
    await tap(phone, 'Done')
    await phone.pass(2000)
    await phone.pressBack()
    // Only 2 of the 10 seconds have passed, so the account page still shows the old state. After
    // 10 more the answer has come, and the row must change although the form is already closed.
    await expect(row(phone, 'Phone Number')).toContainText('Unbound')
    await phone.pass(10_000)
    await expect(row(phone, 'Phone Number')).toContainText(number)
  })

  test('the log that is sent to the maker contains no password, signature or login', async ({ phone, page }) => {
    const lines: string[] = []
    page.on('console', (line) => lines.push(line.text()))
    await row(phone, 'Phone Number').tap()
    await addNumber(phone)
    await row(phone, 'Change Password').tap()
    await fillPasswords(phone, li.password, 'sunrise77')
    await says(phone, 'Successful!')
    await tap(phone, 'Back')
    await row(phone, 'Configure').tap()
    await tap(phone, '上传')
    await says(phone, '上传成功')

    // Gathers the evidence in one call: `seen` joins the server's logs, the phone's log and the
    // address of the app's frame. The signatures are taken from the frames that the phone really
    // exchanged, so the test needs no fixed values for them.
    const { seen, sid, signatures, stored } = await phone.world(({ phone, server }) => ({
      seen: server.logs.join() + JSON.stringify(phone.log) + window.frames[0].location.href,
      sid: phone.alias.sid,
      signatures: [...JSON.stringify(phone.frames).matchAll(/"S_(?:QJXIQ|CTXOQ)":"(\w+)"/g)].map(([, value]) => value),
      stored: Object.entries({ ...localStorage } as Record<string, string>),
    }))
    // Shows that the log has real content. Without this and the next check, an empty log or a
    // pattern without matches would let the checks below pass for nothing.
    expect(seen).toContain('/pro/account/user/bind/step2')
    expect(signatures.length).toBeGreaterThan(3)
    for (const secret of [li.password, 'sunrise77', ...signatures]) {
      expect(seen + lines.join() + JSON.stringify(stored)).not.toContain(secret)
    }
    // The stored data is left out here, because the app keeps the login there. The next check
    // limits it to exactly three entries.
    expect(seen + lines.join()).not.toContain(sid)
    const places = stored.filter(([, value]) => value.includes(sid)).map(([name]) => name)
    expect(places.sort()).toEqual(['androidCookie', 'cookie', 'cookieStr'])
  })
})
