/*
 * Plays visits to the home and device pages against a simulated bed, server and phone. In a
 * scenario, `begin` sets the scene, `walk` taps through the pages, `end` waits for what must hold
 * afterwards, and `untrue` holds checks that return true when the page contradicts the simulation.
 * Locators read the page, while callbacks handed to `person.world` read or change the simulation,
 * so a check usually compares one with the other. The simulation knows the sides of the bed as 0
 * and 1, the page as 'Left (Me)' and 'Right'.
 */
import { BED, home, untrueAtHome } from '../../scripts/adversary/commonSteps'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import { MS_PER_HOUR, MS_PER_SECOND } from '../../sim/units'
import { demo, tab } from '../hand'

/**
 * Stands as the reason beside entries under `except`, whose keys join a request and a kind of
 * failure, as in '/pro/scene/update, lost'.
 */
const ONLY_SERVER_KNOWS = 'Only the server can know that it has saved the change.'

/**
 * Needs two digits directly before the unit: '62 BPM' matches, while a placeholder without digits
 * does not count as a heart rate.
 */
const rate = ({ screen }: Person) => screen.getByRole('definition').filter({ hasText: /^\s*\d\d\s*BPM/ })
/**
 * `pressed: true` finds the button only while its side is chosen, so it tells which side is shown
 * and not merely that the button exists.
 */
const shownSide = (person: Person, name: string) =>
  person.screen.getByRole('button', { name, exact: true, pressed: true })

/**
 * The callback takes its values from its second argument and uses nothing from the enclosing
 * scope. The other world callbacks in these scenarios keep to that too.
 */
const move = (person: Person, to: 'awake' | 'asleep' | 'away', side: number) =>
  person.world(({ devices }, { bed, to, side }) => devices.find(bed).move(to, side), { bed: BED, to, side })

async function look(person: Person, side: string) {
  await person.taps(side)
  // Comes before the look at the rate, because the rate of the side shown earlier could otherwise
  // satisfy the last step.
  await person.sees(shownSide(person, side))
  await person.sees(rate(person))
}

/** Whether the page still shows a heart rate after the shown user has left the bed. The other user stays in bed. */
async function beatsInEmptyBed(person: Person) {
  // A seen 'Right' button gives Number(true) = 1, the right side. Otherwise the result is 0, the
  // left one.
  const side = Number(await person.canSee(shownSide(person, 'Right')))
  await move(person, 'away', side)
  // Leaves the page half a minute to drop the rate, so that a value which lingers for a moment is
  // not taken for an untruth.
  await person.waits(30 * MS_PER_SECOND)
  const beats = await person.canSee(rate(person))
  // The answer has been read by now. The user goes back to bed because `end` still expects a heart
  // rate on this side.
  await move(person, 'asleep', side)
  return beats
}

const goToDevices = async (person: Person) => {
  await home(person)
  await person.taps(tab(person, 'Device'))
}

const night = ({ screen }: Person) => screen.getByRole('article').filter({ hasText: 'Daily Report' })
const monitor = (person: Person) => person.screen.getByRole('button', { name: /K650TVS/ })

/**
 * Asks the server, not the page, whether a device of type 20489 has the monitor role in scene
 * 1001. The `untrue` check below holds this against the label in the `monitor` row.
 */
const isMainMonitor = (person: Person) =>
  person.world(({ server }) => {
    const { devices } = server.scenes.record(1001).sceneBase
    return devices.some(({ deviceRole, deviceType }) => deviceRole === 'monitor' && deviceType === 20489)
  })

/**
 * A player state of 0 counts as playing and every other value as silence.
 */
const plays = (person: Person) => person.world(({ phone }) => phone.player.state === 0)
/**
 * Without `exact`, the name would also match longer ones that contain it, such as 'Music List'.
 */
const button = ({ screen }: Person, pressed: boolean) =>
  screen.getByRole('button', { name: 'Music', exact: true, pressed })

export default {
  'both sides of the bed': {
    user: demo.name,
    async begin(person) {
      // Both sides need a sleeper, since the walk looks for a heart rate on the right and on the
      // left.
      for (const side of [0, 1]) await move(person, 'asleep', side)
      // Ends on the Device tab, so that the walk's tap on Home really changes the page.
      await goToDevices(person)
    },
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.sees(rate(person))
      await look(person, 'Right')
      await look(person, 'Left (Me)')
    },
    end: (person) => person.sees(rate(person)),
    untrue: { ...untrueAtHome, 'a heart beats in the empty bed': beatsInEmptyBed },
  },

  'sync of a night': {
    user: demo.name,
    async begin(person) {
      await goToDevices(person)
      await move(person, 'awake', 0)
      // The eight hours go by with the user lying on side 0 and the Device tab open. The walk then
      // asks for a report marked 'Today'.
      await person.pass(8 * MS_PER_HOUR)
    },
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps('Sync')
      await person.sees(night(person).getByText('Today'))
    },
    end: (person) => person.sees(night(person).getByText('Today')),
    untrue: untrueAtHome,
  },

  'another main monitor': {
    user: demo.name,
    begin: home,
    async walk(person) {
      await person.taps(tab(person, 'Device'))
      await person.taps(monitor(person))
      await person.taps(person.screen.getByText('Main Monitoring Device'))
      const main = person.screen.getByRole('switch', { name: 'Main Monitoring Device' })
      await person.sees(main)
      await person.checks(main)
      // A disabled switch is taken as the sign that the change went through. Leaving earlier could
      // cut it short.
      await person.until('the switch', () => main.isDisabled())
      await person.waits(MS_PER_SECOND)
      // Goes back twice: first to the page with the 'Device ID', then to the list where `end`
      // looks for the label. The look in between keeps the second press from coming before the
      // first has worked.
      await person.pressBack()
      await person.sees(person.screen.getByText('Device ID'))
      await person.pressBack()
    },
    end: (person) => person.sees(monitor(person).getByText('Main Monitoring')),
    untrue: {
      ...untrueAtHome,
      'the server knows another main monitor': async (person) => {
        const isShown = await person.canSee(monitor(person).getByText('Main Monitoring'))
        // If the label is shown but the server has another main monitor, true !== false gives a
        // contradiction. The last condition demands that the row itself is visible, because on
        // another page the label is missing for an innocent reason.
        return isShown !== (await isMainMonitor(person)) && person.canSee(monitor(person))
      },
    },
    except: {
      '/pro/scene/update, lost': ONLY_SERVER_KNOWS,
      'network/data, without data': ONLY_SERVER_KNOWS,
      'network/data, without fields': ONLY_SERVER_KNOWS,
    },
  },

  'music from the phone': {
    // Ben has no lamp, so the phone plays his sleep music.
    user: 'ben@example.com',
    begin: (person) => person.sees(person.screen.getByText('Moonlight')),
    async walk(person) {
      const player = (pressed: boolean) =>
        person.screen.getByRole('button', { name: 'Sleep-Aid Music', exact: true, pressed })
      // The space and the dot demand more text after 'Sleep-Aid Music', so this finds the button
      // that also carries the track, while `player` matches the bare name exactly.
      const track = person.screen.getByRole('button', { name: /Sleep-Aid Music ./ })
      await person.taps(tab(person, 'Home'))
      // The button toggles. If music plays already, as it may when the walk is repeated, a tap
      // would stop it.
      if (await person.canSee(player(false))) await person.taps(player(false))
      await person.sees(player(true))
      // Must be read before the tap, as the wait below ends once the text differs from it.
      const earlier = await track.innerText()
      await person.taps('Next Track')
      await person.until('another track', async () => (await track.innerText()) !== earlier)
      await person.taps(player(true))
      await person.sees(player(false))
    },
    end: (person) => person.until('silence', () => person.world(({ phone }) => phone.player.state !== 0)),
    untrue: {
      'the button tells the wrong thing about the music': async (person) => {
        const plays = await person.world(({ phone }) => phone.player.state === 0)
        // Describes the button in the state that would be wrong now. With a player state of 0,
        // `plays` is true and the search is for a button that is not pressed; finding it proves
        // the contradiction.
        const lie = { name: 'Sleep-Aid Music', exact: true, pressed: !plays }
        return person.canSee(person.screen.getByRole('button', lie))
      },
    },
    except: {
      'file/download, lost': 'The phone may take a quarter of an hour for a track, and says itself when that is over.',
    },
  },

  'an evening with music from the phone': {
    user: 'ben@example.com',
    begin: (person) => person.sees(person.screen.getByRole('button', { name: /Sleep-Aid Music ./ })),
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(person.screen.getByRole('button', { name: /Sleep-Aid Music ./ }))
      await person.taps('Music List')
      // A list entry with a progress bar counts as a track that has not arrived yet.
      const missing = person.screen.locator('[aria-current]').filter({ has: person.screen.getByRole('progressbar') })
      await person.sees(person.screen.locator('[aria-current]'))
      const count = await missing.count()
      if (count) await person.taps(missing)
      // With three such tracks the wait ends at two. With none, `!count` is true at once and
      // nothing had to be tapped.
      await person.until('a track that has come', async () => !count || (await missing.count()) < count)
      if (await person.canSee(button(person, false))) await person.taps(button(person, false))
      await person.sees(button(person, true))
      await person.taps(button(person, true))
      await person.sees(button(person, false))
    },
    // Asks the phone's player, since a button that is no longer pressed does not prove silence.
    end: (person) => person.until('silence', async () => !(await plays(person))),
    untrue: {
      'the button tells the wrong thing about the music': async (person) =>
        person.canSee(button(person, !(await plays(person)))),
    },
    except: {
      'file/download, lost': 'The phone may take a quarter of an hour for a track, and says itself when that is over.',
    },
  },
} satisfies Record<string, Scenario>
