import { expect, type PhoneInHand } from './phone'

// Steps that many journeys have in common.

export const demo = { name: 'anna@example.com', password: 'moonlight1' }

export const says = ({ screen }: PhoneInHand, text: string | RegExp) =>
  expect(screen.getByText(text).first()).toBeVisible()
export const tap = ({ screen }: PhoneInHand, name: string) => screen.getByRole('button', { name, exact: true }).tap()
export const field = ({ screen }: PhoneInHand, name: string) => screen.getByRole('textbox', { name, exact: true })

/** Goes back to the previous screen. An open dialog is closed first. */
export async function back(phone: PhoneInHand) {
  const address = () => phone.screen.locator('html').evaluate(() => location.hash)
  const covered = phone.screen.locator('#app[inert]')
  if (await covered.count()) await phone.pressBack()
  await expect(covered).toHaveCount(0)
  const left = await address()
  await phone.pressBack()
  await expect.poll(address).not.toBe(left)
}

/** Closes a dialog with its first button, which changes nothing. */
export const decline = ({ screen }: PhoneInHand) => screen.getByRole('dialog').getByRole('button').first().tap()

/** A row of a list. */
export const row = ({ screen }: PhoneInHand, name: string) => screen.locator('.qv-cell', { hasText: name })

export const accept = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Accept', exact: true }).tap()

export async function fillLogIn({ screen }: PhoneInHand, { name, password } = demo) {
  await screen.getByLabel(/^(Email|Phone)/).fill(name)
  await screen.getByLabel('Password', { exact: false }).first().fill(password)
  await screen.getByRole('checkbox').check()
}

/** Logs in the sleeper of the other side of a bed. The sign-up page before has fields of the same names. */
export async function logInPartner(phone: PhoneInHand, account: typeof demo) {
  await tap(phone, 'Already have an account? Go to sign in.')
  await says(phone, 'If you already have a Velorenta account')
  await fillLogIn(phone, account)
  await submit(phone)
}

export const submit = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Log in' }).tap()

export const tab = ({ screen }: PhoneInHand, name: string) =>
  screen.getByRole('navigation').getByText(name, { exact: true })

/** After a log-in by hand the home page offers a new firmware for Anna's mattress. Waits until the offer has gone. */
export async function declineFirmware({ screen }: PhoneInHand) {
  await screen.getByRole('button', { name: 'Ignore' }).tap()
  await expect(screen.getByRole('button', { name: 'Ignore' })).toHaveCount(0)
}

/** From the first start to the home tab. */
export async function logIn(phone: PhoneInHand, account = demo) {
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone, account)
  await submit(phone)
  await expect(tab(phone, 'Home')).toBeVisible()
  await declineFirmware(phone)
}

/** The newest code that the server sent to an address. */
export const codeFor = (phone: PhoneInHand, address: string) =>
  phone.world((world, to) => world.letters.findLast((letter) => letter.to === to)?.code ?? '', address)

export async function fillAccount(phone: PhoneInHand, address: string, password: string) {
  await field(phone, 'Email').fill(address)
  await tap(phone, 'Send')
  await says(phone, 'Verification Code Sent')
  await field(phone, 'Verification Code').fill(await codeFor(phone, address))
  await phone.screen.getByLabel('Password').first().fill(password)
}

export async function signUp(phone: PhoneInHand, address = 'new@example.com') {
  await fillAccount(phone, address, 'nightowl9')
  await phone.screen.getByRole('checkbox').check()
  await tap(phone, 'Sign Up')
}
