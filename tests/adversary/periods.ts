/*
 * Plays the paging through weekly and monthly reports. Most helpers take the period, and some
 * return the step for it, so week and month share the same code. `open` works from the home page
 * as well as from an open report, which lets a walk be repeated, and walks finish on the newest
 * report because `end` asks for it.
 */
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import { demo, tab } from '../hand'

type Period = 'Week' | 'Month'

const date = (person: Person, text: RegExp) =>
  person.screen.getByRole('navigation').getByRole('heading', { name: text })
const score = ({ screen }: Person) => screen.locator('.score-ring strong')

/** Opens a report, unless one is open already. */
async function open(person: Person, period: Period) {
  // A 'Back' button is taken as the sign that a report is open. Otherwise the link is built from
  // the period: 'Week' gives 'Weekly Report'.
  if (!(await person.canSee(person.button('Back')))) {
    await person.taps(tab(person, 'Home'))
    await person.taps(person.screen.getByText(`${period}ly Report`))
  }
  // Needed even when a report is open, since that one may show the other period.
  await person.taps(period)
}

const newest = async (person: Person, period: Period) => {
  // The anchors matter: 'Last Week Right' does not match, so the user's own side must be chosen as
  // well.
  await person.sees(date(person, new RegExp(`^Last ${period}$`)))
  await person.sees(score(person))
}

const begin = (period: Period) => async (person: Person) => {
  await open(person, period)
  await newest(person, period)
}

/** The weeks or months that can be chosen. */
const reports = ({ screen }: Person, more = {}) =>
  screen.getByRole('dialog').getByRole('button', { name: /^(\d+\s*){7}$|^[A-Z][a-z]{2,3}\.$/, ...more })

/**
 * The first check needs choices in the dialog that are all disabled. With the dialog closed the
 * count is 0 and the check stays false.
 */
const untrue = {
  'a year or month without reports': async (person: Person) =>
    (await reports(person).count()) > 0 && !(await reports(person, { disabled: false }).count()),
  'one that is over is said to run': async (person: Person) =>
    (await person.canSee(person.screen.getByText('not over yet'))) && !(await person.canSee(date(person, /^This/))),
  'a report stands under the name of the running one': async (person: Person) =>
    (await person.canSee(date(person, /^This/))) && (await person.canSee(score(person))),
}

const stepAndPick = (period: Period) => async (person: Person) => {
  await open(person, period)
  await person.taps(`Previous ${period}`)
  // A title that ends in a year, unlike 'Last Week', proves that the step back has worked.
  await person.sees(date(person, /\d{4}$/))
  await person.taps('Select Your Reports')
  await person.taps(reports(person, { disabled: false }))
  await person.taps('Select Your Reports')
  // Returns to the newest report, which `end` expects.
  await person.taps('Recent')
}

export default {
  'from week to week': {
    user: demo.name,
    begin: begin('Week'),
    walk: stepAndPick('Week'),
    end: (person) => newest(person, 'Week'),
    untrue,
  },

  'from month to month': {
    user: 'otto@example.com',
    begin: begin('Month'),
    walk: stepAndPick('Month'),
    end: (person) => newest(person, 'Month'),
    untrue,
  },

  'week and month of both sides of the bed': {
    user: demo.name,
    begin: begin('Week'),
    async walk(person) {
      // A repeated walk may start in the month view, so the week is chosen again first.
      await open(person, 'Week')
      await person.taps('Left (Me)')
      await person.taps('Right')
      await person.sees(date(person, /^Last Week Right$/))
      await person.taps('Month')
      await person.sees(date(person, /^Last Month Right$/))
      await person.taps('Right')
      // Back to the user's own side, as the heading for the other one ends in 'Right' and would
      // fail in `newest`.
      await person.taps('Left (Me)')
    },
    end: (person) => newest(person, 'Month'),
    untrue,
  },
} satisfies Record<string, Scenario>
