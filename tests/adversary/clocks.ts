/*
 * Runs clocks and an aroma light through sleep aid, alarms, scent timers, night display and key
 * settings. Two builders, evening and later, make the scenarios that differ only in user, device
 * and plan; the others are written out. Walk works through the app's screens, while small helpers
 * read the same fact from the simulated device through person.world. End wants both to agree, and
 * most untrue checks report a screen that claims something the device doesn't hold.
 */
import type { Locator } from '@playwright/test'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import type { AromaLight } from '../../sim/devices/lamps/aromaLight'
import type { ClockLamp } from '../../sim/devices/lamps/clockLamp'
import { row, tab } from '../hand'

const NEARBY = 'TD9B000000029'
const LIGHT = 'RV35000000024'
const ON_WIFI = 'TD55W00000053'

const atHome = (person: Person) => person.sees(tab(person, 'Home'))

/**
 * Both conditions must hold for the same element, so the result is the button itself and matches
 * only while its aria-pressed is "true". The second locator searches within the iframe of the
 * button's page.
 */
const pressed = (button: Locator) => button.and(button.page().frameLocator('iframe').locator('[aria-pressed="true"]'))
const light = (person: Person) => pressed(person.button('Sleep-Aid Light'))
const helps = (person: Person, name: string) =>
  person.world(({ devices }, clock) => devices.find<ClockLamp>(clock).state.shines === 'sleepAid', name)

/** Starts the clock's sleep aid. */
const evening = (user: string, name: string, clock: string): Scenario => ({
  user,
  begin: atHome,
  // Sleep-Aid is only opened here; the pressed light button is the sign that it has started. The
  // device's own state is left to end.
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
    'the sleep aid of the clock is on': async (person) =>
      (await person.canSee(light(person))) && !(await helps(person, clock)),
  },
})

/** Planned actions of a clock or a light: their names on the screen, and their records in the device. */
const plans = {
  alarm: {
    page: 'Alarm',
    time: /^08:00/,
    // An alarm that is switched off doesn't count, nor does one at another hour. Minutes aren't
    // compared: 8:00 and 8:30 would both pass.
    isHeld: ({ alarms }: ClockLamp['state']) => alarms.some(({ on, hour }) => on && hour === 8),
  },
  scent: {
    page: 'Aroma Timer',
    time: /^(21:00|09:00 p)/,
    // The hour is kept on a 24-hour scale, so 21 belongs to both spellings that the time pattern
    // accepts, 21:00 and 09:00 p.
    isHeld: ({ timers }: AromaLight['state']) => timers.some(({ isOpen, hour }) => isOpen === 1 && hour === 21),
  },
}

/** Plans an action for later. */
function later(
  user: string,
  name: string,
  clock: string,
  { page, time, isHeld }: (typeof plans)[keyof typeof plans],
): Scenario {
  // A plan that is listed but switched off doesn't match, because the switch must be checked.
  const planned = ({ screen }: Person) => screen.getByRole('switch', { name: time, checked: true })
  // The way through JSON leaves a plain copy of the state, without methods. The check of the
  // chosen plan then runs on that copy, outside the callback, which is handed only the device
  // name.
  const holds = async (person: Person) =>
    isHeld(await person.world(({ devices }, name) => JSON.parse(JSON.stringify(devices.find(name).state)), clock))
  return {
    user,
    begin: atHome,
    // No time is entered: Yes accepts what the app proposes, so the time pattern of the plan must
    // fit that proposal. For the alarm the taps are Alarm, Add Alarm, Yes, and then a checked
    // switch starting with 08:00 has to appear.
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, name))
      await person.taps(page)
      await person.taps(`Add ${page}`)
      await person.taps('Yes')
      await person.sees(planned(person))
    },
    async end(person) {
      await person.sees(planned(person))
      await person.until('its time in the clock', () => holds(person))
    },
    untrue: {
      'the clock knows the time': async (person) => (await person.canSee(planned(person))) && !(await holds(person)),
    },
  }
}

/**
 * With exact matching, a text that names Aroma together with something else isn't accepted.
 */
const onlyScent = (person: Person) => row(person, 'Center Button Settings').getByText('Aroma', { exact: true })
const keyScents = (person: Person) =>
  person.world(({ devices }, name) => {
    // All three switches matter: scent must be on while music and light are off. A key that scents
    // and also plays music gives false.
    const { musicSwitch, lightSwitch, fragranceSwitch } = devices.find<AromaLight>(name).state.key
    return !musicSwitch && !lightSwitch && fragranceSwitch === 1
  }, LIGHT)

const darkHours = (person: Person, text: RegExp) => row(person, 'Clock Off').getByText(text)
const isDarkAtNight = (person: Person) =>
  person.world(({ devices }, name) => devices.find<ClockLamp>(name).state.darkHours.sleepFlag === 1, NEARBY)

/**
 * The search is limited to the main area and the exact name, since the walk also taps a tab called
 * Lighting.
 */
const lit = ({ screen }: Person) =>
  pressed(screen.getByRole('main').getByRole('button', { name: 'Lighting', exact: true }))
const shines = (person: Person) =>
  person.world(({ devices }, name) => devices.find<ClockLamp>(name).state.shines === 'light', NEARBY)

const plays = (person: Person) => person.world(({ devices }, name) => devices.find<ClockLamp>(name).state.plays, NEARBY)

export default {
  'a sound that is tried on a clock': {
    user: 'ida@example.com',
    begin: atHome,
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'td640b'))
      await person.taps('Alarm')
      await person.taps('Add Alarm')
      await person.taps(row(person, 'Sound'))
      // Counting starts at zero, so this is the second sound in the list.
      await person.taps(person.screen.locator('.choice-list button').nth(1))
      // The clock must be heard before the person goes back. Otherwise the silence that end waits
      // for could simply mean that nothing had ever played.
      await person.until('a sound', () => plays(person))
      await person.taps('Back')
      await person.sees(person.button('Preview'))
    },
    end: (person) => person.until('silence', async () => !(await plays(person))),
    untrue: {},
    like: 'an alarm for a clock nearby',
  },
  'a clock that is dark at night': {
    user: 'ida@example.com',
    begin: atHome,
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'td640b'))
      await person.taps(row(person, 'Clock Off'))
      await person.checks(person.screen.getByRole('switch', { name: 'Clock Off' }))
      await person.taps('Yes')
      await person.sees(darkHours(person, /10:00/))
    },
    // The row on the screen and the sleepFlag in the clock have to agree. The untrue checks cover
    // both directions: hours shown while the flag isn't 1, and Off shown while it is.
    async end(person) {
      await person.sees(darkHours(person, /10:00/))
      await person.until('a display that is dark at night', () => isDarkAtNight(person))
    },
    untrue: {
      'it is dark at night': async (person) =>
        (await person.canSee(darkHours(person, /10:00/))) && !(await isDarkAtNight(person)),
      'it is never dark': async (person) =>
        (await person.canSee(darkHours(person, /^Off/))) && (await isDarkAtNight(person)),
    },
    like: 'an evening with a clock nearby',
  },
  'light after the sleep aid of a clock': {
    user: 'ida@example.com',
    begin: atHome,
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'td640b'))
      await person.taps('Sleep-Aid')
      // The sleep aid has to be on first, so that the change to Lighting starts from there and not
      // from a dark clock.
      await person.sees(light(person))
      await person.taps(tab(person, 'Lighting'))
      await person.sees(lit(person))
    },
    async end(person) {
      await person.sees(lit(person))
      await person.until('light', () => shines(person))
    },
    untrue: { 'a dark clock is lit': async (person) => (await person.canSee(lit(person))) && !(await shines(person)) },
  },
  'an evening with a clock nearby': evening('ida@example.com', 'td640b', NEARBY),
  'an evening with a clock on Wi-Fi': evening('anna@example.com', 'td650w', ON_WIFI),
  'an evening with an aroma light': {
    ...evening('ida@example.com', 'RV2260‑5', LIGHT),
    like: 'an evening with a clock nearby',
  },
  'an alarm for an aroma light': {
    ...later('ida@example.com', 'RV2260‑5', LIGHT, plans.alarm),
    like: 'an evening with an aroma light',
  },
  'scent at its time': {
    ...later('ida@example.com', 'RV2260‑5', LIGHT, plans.scent),
    like: 'an evening with an aroma light',
  },
  'the key of an aroma light': {
    user: 'ida@example.com',
    begin: atHome,
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'RV2260‑5'))
      await person.taps('Sleep-Aid')
      await person.taps(row(person, 'Center Button Settings'))
      const scents = person.button('Activate Aroma')
      // Waiting for the button keeps a page that is still opening from being taken for an
      // unpressed button in the next step.
      await person.sees(scents)
      // If Aroma is already active, the tap is left out and the setting is just confirmed with
      // Yes.
      if (!(await person.canSee(pressed(scents)))) await person.taps(scents)
      await person.taps('Yes')
      await person.sees(onlyScent(person))
    },
    async end(person) {
      await person.sees(onlyScent(person))
      await person.until('a key that scents', () => keyScents(person))
    },
    untrue: {
      'the key scents': async (person) => (await person.canSee(onlyScent(person))) && !(await keyScents(person)),
    },
    like: 'an evening with an aroma light',
  },
  'an alarm for a clock nearby': {
    ...later('ida@example.com', 'td640b', NEARBY, plans.alarm),
    like: 'an evening with a clock nearby',
  },
  'an alarm for a clock on Wi-Fi': {
    ...later('anna@example.com', 'td650w', ON_WIFI, plans.alarm),
    like: 'an evening with a clock on Wi-Fi',
  },
} satisfies Record<string, Scenario>
