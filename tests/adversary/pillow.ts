/*
 * Plays the use of a pillow with its own speaker: music, an alarm and a stop for sleepers. `begin`
 * connects the pillow, `open` leads to one of its pages and reconnects first if asked to. For each
 * feature there is a locator for what the page claims and a question to the simulated pillow;
 * `end` waits for both, and `untrue` reports a claim that the pillow does not bear out.
 */
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import type { MusicPillow } from '../../sim/devices/monitors/musicPillow'
import { tab } from '../hand'
import { sleepOn } from '../screens/nearby'
import { MUSIC_PILLOW } from '../screens/pillow'

const user = 'nina@example.com'

/** Makes the pillow the main monitor, and waits for its connection. */
async function begin(person: Person) {
  await sleepOn(person, MUSIC_PILLOW)
  // The button has to be enabled and not merely visible, which is how this step recognises the
  // connection.
  await person.sees(person.button('Sleep-Aid Music').and(person.screen.locator(':enabled')))
}

/** Opens a page of the pillow. After a failure it has to be connected first. */
async function open(person: Person, door: string) {
  await person.taps(tab(person, 'Home'))
  const again = person.button('Reconnect')
  if (await person.canSee(again)) await person.taps(again)
  // Picks the button only in its enabled state, so the page is not opened before the pillow is
  // ready.
  await person.taps(person.button(door).and(person.screen.locator(':enabled')))
}

/**
 * Finds the button only while it is pressed, which is the page's way of saying that music plays.
 * `plays` asks the pillow for the same fact.
 */
const playing = (person: Person) => person.button('Music').and(person.screen.locator('[aria-pressed="true"]'))
const plays = (person: Person) =>
  person.world(({ devices }, name) => devices.find<MusicPillow>(name).state.sound === 'music', MUSIC_PILLOW)

const alarm = ({ screen }: Person) => screen.getByRole('switch', { name: /^08:00/, checked: true })
/**
 * Compares the hour and whether the alarm is on, but not the minutes. One fitting alarm is enough,
 * so a second one left by a repeated walk does no harm.
 */
const willRing = (person: Person) =>
  person.world(
    ({ devices }, name) => devices.find<MusicPillow>(name).alarms.some(({ on, hour }) => on && hour === 8),
    MUSIC_PILLOW,
  )

const asleep = ({ screen }: Person) => screen.getByRole('switch', { name: 'Smart playback stop', checked: true })
/**
 * The pillow keeps this setting as a number, and 1 is the value that counts as switched on.
 */
const endsAsleep = (person: Person) =>
  person.world(({ devices }, name) => devices.find<MusicPillow>(name).state.speakerStop.operation === 1, MUSIC_PILLOW)

export default {
  'music from a pillow': {
    user,
    begin,
    async walk(person) {
      await open(person, 'Sleep-Aid Music')
      // Tapping a pressed button could stop the music, so a repeated walk leaves it alone.
      if (!(await person.canSee(playing(person)))) await person.taps('Music')
      await person.sees(playing(person))
    },
    async end(person) {
      await person.sees(playing(person))
      // The page may be ahead of the pillow, so the claim is checked first and the device is then
      // given time to follow.
      await person.until('music', () => plays(person))
    },
    untrue: { 'music plays': async (person) => (await person.canSee(playing(person))) && !(await plays(person)) },
  },

  'an alarm in a pillow': {
    user,
    begin,
    async walk(person) {
      await open(person, 'Alarm')
      await person.taps('Add Alarm')
      // Confirms the form without touching the time, so `alarm` and `willRing` rely on the form
      // offering 08:00.
      await person.taps('Yes')
      await person.sees(alarm(person))
    },
    async end(person) {
      await person.sees(alarm(person))
      await person.until('an alarm in the pillow', () => willRing(person))
    },
    untrue: { 'it will ring': async (person) => (await person.canSee(alarm(person))) && !(await willRing(person)) },
    like: 'music from a pillow',
  },

  'phone music on a pillow': {
    user,
    begin,
    async walk(person) {
      await open(person, 'Bluetooth audio')
      await person.checks(person.screen.getByRole('switch', { name: 'Smart playback stop' }))
      await person.sees(asleep(person))
    },
    async end(person) {
      await person.sees(asleep(person))
      // Seeing the switch on is not enough: the wait lasts until the pillow itself holds the
      // setting.
      await person.until('an end for sleepers', () => endsAsleep(person))
    },
    untrue: {
      'it ends for sleepers': async (person) => (await person.canSee(asleep(person))) && !(await endsAsleep(person)),
    },
    like: 'music from a pillow',
  },
} satisfies Record<string, Scenario>
