import type { Person } from '../../scripts/adversary/person'
import type { Road } from '../../scripts/adversary/road'
import type { Bed } from '../../sim/devices/monitors/bed'
import { row, tab } from '../hand'

const BED = 'FJR0000000058'
const MINUTE = 60_000

const motors = (person: Person) =>
  person.world(({ devices }, name) => {
    const { moving, workMode } = devices.find<Bed>(name).motors
    return { moving, ...workMode }
  }, BED)

const angle = (person: Person, degrees: string) => person.screen.getByText(degrees, { exact: true })

export default {
  'sit up in bed to read': {
    user: 'omar@example.com',
    begin: (person) => person.sees(tab(person, 'Home')),
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'Bed'))
      await person.taps('read')
      await person.sees(angle(person, '45°'))
    },
    async end(person) {
      await person.sees(angle(person, '45°'))
      await person.until('a bed to read in', async () => (await motors(person)).angleBack === 450)
    },
    untrue: {
      'the bed moves': async (person) => {
        await person.waits(MINUTE)
        return (await person.canSee(person.screen.getByText('Adjusting'))) && !(await motors(person)).moving
      },
    },
  },
} satisfies Record<string, Road>
