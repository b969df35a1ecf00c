/*
 * Scenarios for the ways into the app: a saved login, a login by hand, a new account, a new
 * password, and a login that the server has ended. The longer ways are lists for `follows`, which
 * pair something on the screen with the action to take there. Where a scenario has `again`, it
 * first finds out how far the earlier try has come, since the account may exist or the user may be
 * logged in by then.
 */
import { board, fillAccount, home, logIn, untrueAtHome } from '../../scripts/adversary/commonSteps'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import { codeFor, demo, field, row, tab } from '../hand'

const NEWCOMER = { name: 'new@example.com', password: 'nightowl9' }
const NEW_PASSWORD = { name: demo.name, password: 'sunrise77' }

const accept = (person: Person) => person.taps('Accept')
const isIn = (person: Person) => person.canSee(tab(person, 'Home'))

/**
 * Asks for a code and types it. The code from before the tap is remembered, and the wait ends only
 * when the server has a different one. Otherwise a second try would type the old code at once. The
 * button may read "Send" or "Resend", depending on whether a code was requested before.
 */
async function fillWithCode(person: Person, account: typeof demo) {
  await fillAccount(person, account)
  const earlier = await codeFor(person, account.name)
  await person.taps(person.button(/^(Send|Resend)$/))
  await person.until('the code', async () => (await codeFor(person, account.name)) !== earlier)
  await person.fills(field(person, 'Verification Code'), await codeFor(person, account.name))
}

const signUp = (person: Person) =>
  person.follows([
    [board(person), () => person.taps('Sign Up')],
    [
      person.screen.getByText('1/3'),
      async () => {
        await fillWithCode(person, NEWCOMER)
        await person.checks(person.screen.getByRole('checkbox'))
        await person.taps('Sign Up')
      },
    ],
    [person.screen.getByText('2/3'), () => person.taps('Continue')],
    [person.screen.getByText('3/3'), () => person.taps('Done')],
    [person.button('Skip'), () => person.taps('Skip')],
  ])

/**
 * Asks the simulated server, not the screen, since a try can break off after the account was
 * created but before the app shows it.
 */
const hasAccount = (person: Person) =>
  person.world(({ server }, name) => Boolean(server.accounts.named(name)), NEWCOMER.name)

const findPassword = (person: Person) =>
  person.follows([
    [board(person), () => person.taps('Log in')],
    [person.button('Forgot Password?'), () => person.taps('Forgot Password?')],
    [
      person.screen.getByText('Reset Password'),
      async () => {
        await fillWithCode(person, NEW_PASSWORD)
        await person.taps('confirm')
      },
    ],
  ])

const openFriends = (person: Person) =>
  person.follows([
    [tab(person, 'Me'), () => person.taps(tab(person, 'Me'))],
    [row(person, 'Friends'), () => person.taps(row(person, 'Friends'))],
  ])

/** If the user is logged in already, the next try is only a restart. */
const unlessLoggedIn = (goOn: Scenario['walk']) => async (person: Person) => {
  // `goOn` starts from the screen for users who are logged out, so it can't be used once the Home
  // tab is there.
  await ((await isIn(person)) ? person.restart() : goOn(person))
}

export default {
  'start with a saved login': {
    user: demo.name,
    walk: (person) => person.restart(),
    end: home,
    untrue: untrueAtHome,
  },

  'log in by hand': {
    begin: accept,
    walk: logIn,
    end: home,
    again: unlessLoggedIn(logIn),
    untrue: untrueAtHome,
  },

  'sign up': {
    like: 'sign-in: log in by hand',
    begin: accept,
    walk: signUp,
    end: (person) => person.sees(tab(person, 'Home')),
    /** If the account was created by the first try, the user logs in with it. */
    again: unlessLoggedIn(async (person) => {
      // Matches "2/3" and "3/3" but not "1/3". On the two later pages the sign-up simply goes on.
      // On "1/3" it is repeated only if the server has no such account; if it has one, the user
      // leaves the page and logs in.
      const isOnTheWay = await person.canSee(person.screen.getByText(/^[23]\/3$/))
      if (isOnTheWay || !(await hasAccount(person))) return signUp(person)
      await person.returns()
      await logIn(person, NEWCOMER)
    }),
  },

  'go on after the server has ended the login': {
    user: demo.name,
    like: 'sign-in: log in by hand',
    async begin(person) {
      await home(person)
      // Ends the login on the server only, after `home` has shown that the app is in. The app
      // learns of it with a later request, which `openFriends` causes.
      await person.world(({ server: { accounts } }, name) => {
        const account = accounts.named(name)
        if (account) accounts.logOut(account)
      }, demo.name)
    },
    walk: openFriends,
    end: (person) => person.sees(row(person, 'Chloé')),
    /** If the server has refused the saved password, the user has to type it. */
    async again(person) {
      // The board appears only if the app has given up its login. If it is absent, the way to the
      // friends can be tried again directly.
      if (await person.canSee(board(person))) await logIn(person)
      await openFriends(person)
    },
  },

  'new password': {
    like: 'sign-in: log in by hand',
    begin: accept,
    walk: findPassword,
    end: home,
    again: unlessLoggedIn(findPassword),
    untrue: untrueAtHome,
  },
} satisfies Record<string, Scenario>
