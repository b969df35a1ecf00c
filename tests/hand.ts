import { expect, type PhoneInHand } from './phone'

/** What a person does on the way in. */

export const demo = { name: 'anna@example.com', password: 'moonlight1' }

export const accept = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Accept' }).tap()

export async function fillLogIn({ screen }: PhoneInHand, { name, password } = demo) {
  await screen.getByLabel(/^(Email|Phone)/).fill(name)
  await screen.getByLabel('Password', { exact: false }).first().fill(password)
  await screen.getByRole('checkbox').check()
}

export const submit = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Log in' }).tap()

export const tab = ({ screen }: PhoneInHand, name: string) =>
  screen.getByRole('navigation').getByText(name, { exact: true })

/** Anna's mattress has a new firmware. The home page tells of it after a login by hand. */
export const declineFirmware = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Ignore' }).tap()

/** From the first start to the home tab. */
export async function logIn(phone: PhoneInHand, account = demo) {
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone, account)
  await submit(phone)
  await expect(tab(phone, 'Home')).toBeVisible()
  await declineFirmware(phone)
}
