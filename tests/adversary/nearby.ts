/*
 * Plays the use of a pillow and a clip-on monitor that the phone reaches over Bluetooth, all with
 * one account. The pillow scenarios first break the connection, by distance or by switching
 * Bluetooth off, and then let `comeHome` restore it through the home page. What the page shows is
 * compared with the simulated device or with the nights on the server. Steps that change a device
 * go through `person.world` and name the device by its serial string.
 */
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import type { BluetoothMonitor } from '../../sim/devices/monitors/bluetoothMonitor'
import { MS_PER_HOUR } from '../../sim/units'
import { tab } from '../hand'
import { sleepOn } from '../screens/nearby'

const PILLOW = 'W35TH00000083'
const CLIP_ON = 'G736T00000017'

const user = 'nina@example.com'

const rate = ({ screen }: Person) => screen.getByRole('definition').filter({ hasText: /^\s*\d\d\s*BPM/ })
const night = ({ screen }: Person) => screen.getByRole('article').filter({ hasText: 'Daily Report' })

const offPillow = ({ screen }: Person) => screen.getByText('Off pillow')

/**
 * Reads the server's count, not the page. If no account has this name, the nights of user id 0 are
 * counted.
 */
const countNights = (person: Person) =>
  person.world(({ server }, name) => server.nights.count(server.accounts.named(name)?.userId ?? 0), user)

/** Sleeps on the pillow while the phone is out of reach. */
async function sleepWithoutPhone(person: Person, hours: number) {
  // Shows that the page has heard from the empty pillow before the connection is cut.
  await person.sees(offPillow(person))
  // Leaves the home page, so that the tap in `comeHome` opens it anew and sets off the connection.
  await person.taps(tab(person, 'Device'))
  await person.world(({ devices }, pillow) => {
    // The pillow goes out of reach before the user lies down. In the other order the phone could
    // still learn of the sleeper directly.
    devices.find(pillow).carry(false)
    devices.find(pillow).move('asleep')
  }, PILLOW)
  // Takes fractions too: 0.1 is six minutes, enough for the scenario that wants a heart rate,
  // while 8 makes a whole night.
  await person.pass(hours * MS_PER_HOUR)
  await person.world(({ devices }, pillow) => devices.find(pillow).carry(true), PILLOW)
}

/** Opens the home page, which connects to the pillow by itself. After a failure that needs a tap. */
async function comeHome(person: Person) {
  await person.taps(tab(person, 'Home'))
  const again = person.button('Reconnect')
  if (await person.canSee(again)) await person.taps(again)
}

/**
 * Gives just the hour at which monitoring starts: 23 for the hours shown as '23:00~07:00'.
 */
const hoursOf = (person: Person) =>
  person.world(({ devices }, name) => devices.find<BluetoothMonitor>(name).state.hours.hour, CLIP_ON)
const shownHours = ({ screen }: Person) => screen.getByText('23:00~07:00')

export default {
  'heart over Bluetooth': {
    user,
    begin: (person) => sleepWithoutPhone(person, 0.1),
    async walk(person) {
      await comeHome(person)
      await person.sees(rate(person))
    },
    end: (person) => person.sees(rate(person)),
    untrue: {
      'a user is in the empty bed': async (person) => {
        await person.world(({ devices }, pillow) => devices.find(pillow).move('away'), PILLOW)
        // Half a minute for the page to notice the empty bed before a shown rate counts as untrue.
        await person.waits(30_000)
        const beats = await person.canSee(rate(person))
        // Brings the sleeper back after the answer is known, because `end` needs a heart rate
        // again.
        await person.world(({ devices }, pillow) => devices.find(pillow).move('asleep'), PILLOW)
        return beats
      },
    },
  },

  'nights over Bluetooth': {
    user,
    begin: (person) => sleepWithoutPhone(person, 8),
    async walk(person) {
      await comeHome(person)
      await person.sees(night(person).getByText('Today'))
    },
    // A repeat also taps 'Sync', where the first walk relies on the home page to fetch the night
    // by itself.
    async again(person) {
      await comeHome(person)
      await person.taps('Sync')
      await person.sees(night(person).getByText('Today'))
    },
    async end(person) {
      await person.sees(night(person).getByText('Today'))
      // The report on the page may be ahead of the server, so the scenario is over only when the
      // server holds at least one night too.
      await person.until('the night on the server', async () => (await countNights(person)) > 0)
    },
    untrue: {
      'there is a night that the server lacks': async (person) =>
        (await person.canSee(night(person).getByText('Today'))) && !(await countNights(person)),
    },
    like: 'heart over Bluetooth',
  },

  'a pillow after Bluetooth was off': {
    user,
    async begin(person) {
      await person.sees(offPillow(person))
      await person.world(({ phone }) => {
        phone.allowsBluetooth = false
        phone.change({ bluetooth: false })
      })
      // The page must have noticed the loss before Bluetooth is allowed again, or the interruption
      // could pass without any effect on it.
      await person.sees(person.screen.getByText('Bluetooth Off'))
      await person.waits()
      // Gives back the permission alone. The walk then has to reach the pillow through the home
      // page and, if it is offered, 'Reconnect'.
      await person.world(({ phone }) => {
        phone.allowsBluetooth = true
      })
    },
    async walk(person) {
      await comeHome(person)
      await person.sees(offPillow(person))
    },
    end: (person) => person.sees(offPillow(person)),
    like: 'heart over Bluetooth',
  },

  'hours of a clip-on monitor': {
    user,
    async begin(person) {
      await sleepOn(person, CLIP_ON)
      await person.sees(person.screen.getByText('High'))
    },
    async walk(person) {
      await person.taps(tab(person, 'Home'))
      await person.taps(person.screen.getByRole('button', { name: 'Monitoring Time' }))
      // Picks 23 in the first column and leaves the others as they are, so the expected text
      // '23:00~07:00' relies on the end already standing at 07:00.
      await person.taps(person.screen.locator('.van-picker-column').first().getByText('23'))
      await person.taps('Yes')
      await person.sees(shownHours(person))
    },
    async end(person) {
      await person.sees(shownHours(person))
      // The page may show the new hours before the monitor has them, hence the second wait on the
      // device itself.
      await person.until('a monitor that keeps them', async () => (await hoursOf(person)) === 23)
    },
    untrue: {
      'the monitor works in other hours': async (person) =>
        (await person.canSee(shownHours(person))) && (await hoursOf(person)) !== 23,
    },
  },
} satisfies Record<string, Scenario>
