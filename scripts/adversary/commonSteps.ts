import { demo, field, tab } from '../../tests/hand'
import type { Person } from './person'

// Steps that many scenarios have in common.

/** The serial number of the mattress in the first world. */
export const BED = 'R600000000038'

export const board = ({ screen }: Person) => screen.getByRole('heading', { name: 'Velorenta', exact: true })

/** The home page with the data of the monitor. */
export async function home(person: Person) {
  await person.sees(tab(person, 'Home'))
  await person.sees(person.screen.getByRole('heading', { name: 'Smart Mattress' }))
  await person.sees(person.screen.getByText(/BPM|Left Bed/))
}

export const untrueAtHome = {
  'there are no devices': ({ screen }: Person) => screen.getByText("You haven't added any devices yet").isVisible(),
}

export async function fillAccount(person: Person, { name, password }: typeof demo) {
  await person.fills(field(person, 'Email'), name)
  await person.fills(person.screen.getByLabel('Password').first(), password)
}

/** Logs in, from the start board or from the form where an earlier try has ended. */
export const logIn = (person: Person, account = demo) =>
  person.follows([
    [board(person), () => person.taps('Log in')],
    [
      person.button('Forgot Password?'),
      async () => {
        await fillAccount(person, account)
        await person.checks(person.screen.getByRole('checkbox'))
        await person.taps('Log in')
      },
    ],
  ])
