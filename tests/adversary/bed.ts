/*
 * Raises the back of a bed by one tap and compares two sources: the angle on the screen and the
 * motors of the simulated device. Walk ends when the screen shows an angle, and end also wants
 * angleBack above zero in the bed.
 */
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import type { Bed } from '../../sim/devices/monitors/bed'
import { MS_PER_MINUTE } from '../../sim/units'
import { row, tab } from '../hand'

const BED = 'FJR0000000058'

const motors = (person: Person) =>
  person.world(({ devices }, name) => {
    const { moving, workMode } = devices.find<Bed>(name).motors
    return { moving, ...workMode }
  }, BED)

/**
 * The first digit can't be zero, so 7° and 45° match, but 0° of a flat back doesn't.
 */
const raised = (person: Person) => person.screen.getByText(/^[1-9]\d?°$/)

export default {
  // One step only: during a longer movement the screen would change for half a minute.
  'raise the back of a bed': {
    user: 'omar@example.com',
    begin: (person) => person.sees(tab(person, 'Home')),
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'Bed'))
      await person.taps('back ↑')
      await person.sees(raised(person))
    },
    async end(person) {
      await person.sees(raised(person))
      await person.until('a raised bed', async () => (await motors(person)).angleBack > 0)
    },
    untrue: {
      'the bed moves': async (person) => {
        // A minute gives the screen time to catch up before it is compared with the motors.
        await person.waits(MS_PER_MINUTE)
        return (await person.canSee(person.screen.getByText('Adjusting'))) && !(await motors(person)).moving
      },
    },
  },
} satisfies Record<string, Scenario>
