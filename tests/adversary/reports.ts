/*
 * Scenarios in which a user reads the daily report: the help of a card, earlier nights, the other
 * side of the bed. A `walk` may leave the newest night but has to come back to it, because `end`
 * is `newest`, which waits for the heading "Yesterday" and a score. The scenarios share the checks
 * in `untrue`, which are true when the screen shows something that it must not show.
 */
import { home } from '../../scripts/adversary/commonSteps'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import { demo, tab } from '../hand'

const date = (person: Person, text: RegExp) =>
  person.screen.getByRole('navigation').getByRole('heading', { name: text })
const score = ({ screen }: Person) => screen.locator('.score-ring strong')

/** Waits for the user's newest night. */
async function newest(person: Person) {
  await person.sees(date(person, /^Yesterday$/))
  await person.sees(score(person))
}

/** Opens the report, unless it is open already. */
async function open(person: Person) {
  // The Back button tells that the report is open. Thanks to this return, a walk can call `open`
  // whether or not `begin` has opened the report before.
  if (await person.canSee(person.button('Back'))) return
  await person.taps(tab(person, 'Home'))
  await person.taps(person.screen.getByText('Daily Report'))
}

async function begin(person: Person) {
  await home(person)
  await open(person)
  await newest(person)
}

/** Anna's newest night has another score than Ben's. */
async function showsOtherScore(person: Person) {
  // Compares only while "Yesterday" and a score are both visible. On an earlier night, or before
  // the score is there, the two values would belong to different nights.
  if (!(await person.canSee(date(person, /^Yesterday$/))) || !(await person.canSee(score(person)))) return false
  const own = await person.world(({ server }) => String(server.nights.of(1001).at(-1)?.analysis.scale))
  return (await score(person).innerText()) !== own
}

/**
 * The pattern takes names such as "8" or "8, " with more text after it, so that other buttons of
 * the dialog don't count as days.
 */
const days = ({ screen }: Person, more = {}) =>
  screen.getByRole('dialog').getByRole('button', { name: /^\d+(,|$)/, ...more })
const nights = (person: Person) => days(person, { disabled: false })

/**
 * The month needs both counts: a closed dialog has 0 days and isn't reported, while 30 days that
 * are all disabled are.
 */
const untrue = {
  'a month without nights': async (person: Person) =>
    (await days(person).count()) > 0 && !(await nights(person).count()),
  'a partner who shares reads “Not Shared”': ({ screen }: Person) => screen.getByText('Not Shared').isVisible(),
  'a sample stands for one’s own night': ({ screen }: Person) => screen.getByText('Simulation Data').isVisible(),
  'the user’s own night has another user’s score': showsOtherScore,
}

export default {
  'a night with a card and its help': {
    user: demo.name,
    begin: home,
    async walk(person) {
      await open(person)
      await person.taps('Heart Rate')
      await person.sees(person.screen.locator('.report-chart canvas'))
      await person.taps('What Is It?')
      await person.taps('confirm')
      await person.taps('Heart Rate')
    },
    end: newest,
    untrue,
  },

  'from night to night': {
    user: demo.name,
    begin,
    async walk(person) {
      await open(person)
      await person.taps('Previous Night')
      // A heading that ends with four digits can't be "Yesterday", so this waits until the newest
      // night has really been left.
      await person.sees(date(person, /\d{4}$/))
      await person.taps('Select Your Reports')
      await person.taps(nights(person))
      await person.taps('Select Your Reports')
      await person.taps('Recent')
    },
    end: newest,
    untrue,
  },

  'the other side of the bed': {
    user: demo.name,
    begin,
    async walk(person) {
      await open(person)
      await person.taps('Left (Me)')
      await person.taps('Right')
      await person.sees(date(person, /Right/))
      // The same two taps in reverse order lead back to the user's own side, where `end` looks for
      // the newest night.
      await person.taps('Right')
      await person.taps('Left (Me)')
    },
    end: newest,
    untrue,
  },
} satisfies Record<string, Scenario>
