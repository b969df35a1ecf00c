import type { Person } from '../../scripts/adversary/person'
import type { Road } from '../../scripts/adversary/road'
import type { ClockLamp } from '../../sim/devices/lamps/clockLamp'
import { row, tab } from '../hand'

const NEARBY = 'TD9B000000029'
const LIGHT = 'RV35000000024'
const ON_WIFI = 'TD55W00000053'

const atHome = (person: Person) => person.sees(tab(person, 'Home'))

const light = (person: Person) => person.button('Sleep-Aid Light').and(person.screen.locator('[aria-pressed="true"]'))
const helps = (person: Person, name: string) =>
  person.world(({ devices }, clock) => devices.find<ClockLamp>(clock).state.shines === 'sleepAid', name)

const alarm = ({ screen }: Person) => screen.getByRole('switch', { name: /^08:00/, checked: true })
const willWake = (person: Person, name: string) =>
  person.world(
    ({ devices }, clock) => devices.find<ClockLamp>(clock).state.alarms.some(({ on, hour }) => on && hour === 8),
    name,
  )

/** Their clock helps them to fall asleep. */
const evening = (user: string, name: string, clock: string): Road => ({
  user,
  begin: atHome,
  async walk(person) {
    await person.taps(tab(person, 'Home'))
    await person.taps(row(person, name))
    await person.taps('Sleep-Aid')
    await person.sees(light(person))
  },
  async end(person) {
    await person.sees(light(person))
    await person.until('warm light', () => helps(person, clock))
  },
  untrue: {
    'the clock helps somebody to sleep': async (person) =>
      (await person.canSee(light(person))) && !(await helps(person, clock)),
  },
})

/** It will wake them. */
const morning = (user: string, name: string, clock: string): Road => ({
  user,
  begin: atHome,
  async walk(person) {
    await person.taps(tab(person, 'Home'))
    await person.taps(row(person, name))
    await person.taps('Alarm')
    await person.taps('Add Alarm')
    await person.taps('Done')
    await person.sees(alarm(person))
  },
  async end(person) {
    await person.sees(alarm(person))
    await person.until('an alarm in the clock', () => willWake(person, clock))
  },
  untrue: {
    'the clock will ring': async (person) => (await person.canSee(alarm(person))) && !(await willWake(person, clock)),
  },
})

export default {
  'an evening with a clock nearby': evening('ida@example.com', 'td640b', NEARBY),
  'an evening with a clock on Wi-Fi': evening('anna@example.com', 'td650w', ON_WIFI),
  'an evening with an aroma light': {
    ...evening('ida@example.com', 'RV2260‑5', LIGHT),
    like: 'an evening with a clock nearby',
  },
  'an alarm for an aroma light': {
    ...morning('ida@example.com', 'RV2260‑5', LIGHT),
    like: 'an evening with an aroma light',
  },
  'an alarm for a clock nearby': {
    ...morning('ida@example.com', 'td640b', NEARBY),
    like: 'an evening with a clock nearby',
  },
  'an alarm for a clock on Wi-Fi': {
    ...morning('anna@example.com', 'td650w', ON_WIFI),
    like: 'an evening with a clock on Wi-Fi',
  },
} satisfies Record<string, Road>
