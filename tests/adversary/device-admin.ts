import type { Person } from '../../scripts/adversary/person'
import type { Road } from '../../scripts/adversary/road'
import { BED, home } from '../../scripts/adversary/ways'
import { demo, tab } from '../hand'

const MINUTE = 60_000
/** An update may take ten minutes until it counts as failed. */
const PATIENCE = 15 * MINUTE

const isNew = (person: Person) => person.world(({ devices }, bed) => devices.find(bed).state.version === '1.53', BED)

const complete = ({ screen }: Person) => screen.getByText('Smart Mattress Firmware Update Complete')

/** From the question on the home page, or from the screen where an earlier try ended. */
const update = async (person: Person) => {
  const retry = person.button('Retry')
  await person.taps((await person.canSee(retry)) ? retry : 'Updating Now')
  await person.sees(complete(person), PATIENCE)
  await person.taps('confirm')
}

const isGone = (person: Person) =>
  person.world(({ server }) => server.devices.of(1001).every(({ deviceType }) => deviceType !== 38))

/** Unless it has left the list already. */
async function giveMattressAway(person: Person) {
  await person.taps(tab(person, 'Device'))
  await person.sees(person.button(/K650TVS/))
  if (!(await person.canSee(person.button(/Mattress/)))) return
  await person.taps(person.button(/Mattress/))
  await person.taps('Delete Device')
  await person.taps(person.screen.getByRole('dialog').getByRole('button', { name: 'Delete Device' }))
}

export default {
  'give a device away': {
    user: demo.name,
    begin: home,
    walk: giveMattressAway,
    async end(person) {
      await person.until('an account without it', () => isGone(person))
      await person.sees(person.button(/K650TVS/))
    },
    untrue: {
      'the mattress is gone': async (person) =>
        (await person.canSee(person.button(/K650TVS/))) &&
        !(await person.canSee(person.button(/Mattress/))) &&
        !(await isGone(person)),
    },
  },
  'new firmware': {
    user: demo.name,
    async begin(person) {
      // Nobody has declined it yet.
      await person.world(() => localStorage.removeItem('newver_38_1.53'))
      await person.restart()
      await person.sees(person.button('Updating Now'))
    },
    walk: update,
    async end(person) {
      await person.until('the new firmware', () => isNew(person))
      await home(person)
    },
    /** The question comes again with the next start, unless all is done. */
    async again(person) {
      if (await person.canSee(person.button('Retry'))) return update(person)
      await person.restart()
      if (!(await isNew(person))) await update(person)
    },
    untrue: {
      'the update is complete': async (person) => (await person.canSee(complete(person))) && !(await isNew(person)),
    },
  },
} satisfies Record<string, Road>
