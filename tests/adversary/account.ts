/*
 * Moves the app from the demo account to a second one: walk logs out through the Me tab if the
 * board is on the screen, then logs in, and end looks for the new name on the Me tab. The account
 * in localStorage, read through isBen, decides how a retry goes and from when on details of the
 * first user count as untrue.
 */
import { board, home, logIn } from '../../scripts/adversary/commonSteps'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import { demo, tab } from '../hand'

const BEN = { name: 'ben@example.com', password: 'starlight2' }

const isBen = (person: Person) => person.world(() => Boolean(localStorage.userAccount?.includes('ben@example.com')))
const unlessBen = (sight: string) => async (person: Person) =>
  (await isBen(person)) && person.canSee(person.screen.getByText(sight, { exact: true }))

export default {
  'log out and in as another user': {
    user: demo.name,
    like: 'sign-in: log in by hand',
    begin: home,
    async walk(person) {
      if (!(await person.canSee(board(person)))) {
        await person.taps(tab(person, 'Me'))
        await person.taps(person.screen.getByText('Account'))
        await person.taps('Log Out')
        await person.taps(person.screen.getByRole('dialog').getByRole('button', { name: 'Log Out' }))
      }
      await logIn(person, BEN)
    },
    async end(person) {
      await person.taps(tab(person, 'Me'))
      await person.sees(person.screen.getByText('Ben', { exact: true }))
    },
    // Once the second account is stored, logging in again isn't needed and a restart is enough.
    again: async (person) => ((await isBen(person)) ? person.restart() : logIn(person, BEN)),
    untrue: {
      'Anna’s name': unlessBen('Anna'),
      'Anna’s side of the bed': unlessBen('Left (Me)'),
    },
    except: { 'secure/set, refused': 'The next start can only log in with a password that the phone keeps.' },
  },
} satisfies Record<string, Scenario>
