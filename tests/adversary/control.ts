/*
 * Controls two demo lamps, one over Wi-Fi and one over Bluetooth: switching light on, saving an
 * alarm and previewing one. The steps go through the app, and stateOf reads from the simulated
 * lamp what it shines and how many alarms it holds. In the two alarm scenarios begin already opens
 * the page where walk starts, so again has to find its own way from the Home tab.
 */
import { home } from '../../scripts/adversary/commonSteps'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import type { Lamp } from '../../sim/devices/lamps/lamp'
import { demo, row, tab } from '../hand'

const WIFI_LAMP = 'QL46A00000041'
const MUSIC_LAMP = 'QL80000000011'

const stateOf = (person: Person, lamp: string) =>
  person.world(({ devices }, name) => {
    const { shines, alarms } = devices.find<Lamp>(name).state
    return { shines, alarms: alarms.length }
  }, lamp)

const power = ({ screen }: Person, name = 'Lighting') => screen.getByRole('main').getByRole('button', { name })
/**
 * Without a name this asks about the Lighting button, through the default in power.
 */
const isPressed = (person: Person, name?: string) =>
  person.canSee(power(person, name).and(person.screen.locator('[aria-pressed="true"]')))

/** Opens the lamp, and switches its light on if it isn't on already. */
const light = (name: string, lamp: string): Scenario => ({
  user: demo.name,
  begin: home,
  async walk(person) {
    await person.taps(tab(person, 'Home'))
    await person.taps(row(person, name))
    await person.sees(power(person))
    // The tap below depends on whether the button is pressed. Ten seconds leave time for a late
    // state to arrive, so that a lamp that is already lit isn't tapped.
    await person.waits(10_000)
    if (!(await isPressed(person))) await person.taps(power(person))
    await person.until('light', async () => (await stateOf(person, lamp)).shines === 'light')
  },
  end: (person) => person.until('the lit button', () => isPressed(person)),
  untrue: {
    'a dark lamp is lit': async (person) =>
      (await isPressed(person)) && (await stateOf(person, lamp)).shines !== 'light',
  },
})

const alarm = ({ screen }: Person) => screen.getByRole('switch', { name: '08:00', checked: true })

export default {
  'light over Wi-Fi': light('Bedside Lamp', WIFI_LAMP),
  'light over Bluetooth': light('Music Lamp', MUSIC_LAMP),

  'alarm of a lamp nearby': {
    user: demo.name,
    async begin(person) {
      await home(person)
      await person.taps(row(person, 'Music Lamp'))
      await person.until('light', () => isPressed(person))
      await person.taps('Alarm')
    },
    async walk(person) {
      await person.taps('Add Alarm')
      await person.taps('Yes')
      await person.sees(alarm(person))
    },
    // Both branches lead to the same editor step: without a checked 08:00 a new alarm is added,
    // otherwise the existing one is opened. Yes then saves either, and a repeat doesn't add a
    // second alarm next to a visible one.
    async again(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'Music Lamp'))
      await person.taps('Alarm')
      // The first try may have been saved.
      if (!(await person.canSee(alarm(person)))) await person.taps('Add Alarm')
      else await person.taps(row(person, '08:00'))
      await person.taps('Yes')
      await person.sees(alarm(person))
    },
    async end(person) {
      await person.sees(alarm(person))
      await person.until('an alarm in the lamp', async () => (await stateOf(person, MUSIC_LAMP)).alarms > 0)
    },
    untrue: {},
    like: 'light over Bluetooth',
  },

  'preview of an alarm': {
    user: demo.name,
    async begin(person) {
      await home(person)
      await person.taps(row(person, 'Bedside Lamp'))
      await person.until('light', () => isPressed(person))
      await person.taps('Wake Up')
    },
    async walk(person) {
      await person.taps('Add Wake Up')
      await person.taps('Preview')
      // The lamp has to reach "alarm" before the preview is left. Its state goes from light to
      // alarm and back to light, and without this wait the last check could pass before the
      // preview had begun.
      await person.until('a preview', async () => (await stateOf(person, WIFI_LAMP)).shines === 'alarm')
      await person.taps('Back')
      await person.taps('No')
      await person.until('light', async () => (await stateOf(person, WIFI_LAMP)).shines === 'light')
    },
    // The preview isn't repeated: it is enough that the lamp's page shows a pressed Lighting
    // button, and end then asks the lamp itself.
    async again(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(row(person, 'Bedside Lamp'))
      await person.until('light', () => isPressed(person))
    },
    end: (person) => person.until('light', async () => (await stateOf(person, WIFI_LAMP)).shines === 'light'),
    untrue: {},
    like: 'light over Wi-Fi',
  },
} satisfies Record<string, Scenario>
