/*
 * Scripted visits bring the app to the pages that control lamps, pair a monitor with a lamp, and
 * play sleep music. Each visit names a user and a walk, and the steps of a walk build on each
 * other: a step starts on the page where the one before it stopped, so steps can't be reordered or
 * removed on their own. The helpers at the top hold taps that several steps share. Some steps also
 * change the simulated devices or server through `phone.world`, and then wait for the app to show
 * the effect.
 */
import type { Visit } from '../../scripts/look/visit'
import { back, decline, row, says, tab, tap } from '../hand'
import { expect, type PhoneInHand } from '../phone'

const LAMP = 'QL46A00000041'

const MUSIC_LAMP = 'QL80000000011'

const openLamp = (phone: PhoneInHand) => row(phone, 'Bedside Lamp').tap()
/**
 * Searches the main area for the exact name, since a role query otherwise accepts any name that
 * contains the text. It returns a locator, so the button is looked up anew at each use.
 */
const lighting = ({ screen }: PhoneInHand) =>
  screen.getByRole('main').getByRole('button', { name: 'Lighting', exact: true })

/**
 * Ends only when the Lighting button is pressed, so that the steps after it meet a lamp whose
 * state has reached the page.
 */
async function openMusicLamp(phone: PhoneInHand) {
  await row(phone, 'Music Lamp').tap()
  await expect(lighting(phone)).toHaveAttribute('aria-pressed', 'true')
}

const openPhoneMusic = (phone: PhoneInHand) => phone.screen.getByText('Sleep-Aid Music').tap()

/**
 * Needs a page with the tab bar, as its first tap goes there. That's why it can also run right
 * after a restart.
 */
async function openPairing(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await row(phone, 'Smart Connect').tap()
  // Wait for the page, since the monitor's name is also in the list before.
  await expect(phone.screen.getByRole('heading', { name: 'Smart Connect' })).toBeVisible()
}
/**
 * Takes the first match, because a tap fails when several buttons fit the name.
 */
const chooseMonitor = (phone: PhoneInHand) => phone.screen.getByRole('button', { name: 'Sleep Monitor' }).first().tap()

export default [
  {
    user: 'anna@example.com',
    walk: {
      'lamp lit': openLamp,
      'lamp in a colour of one’s own': (phone) => phone.screen.getByRole('tab', { name: 'Light Color' }).tap(),
      'lamp dark': (phone) => lighting(phone).tap(),
      'how long the sleep aid lasts': async (phone) => {
        await tap(phone, 'Sleep-Aid')
        await row(phone, 'Duration').tap()
      },
      'sleep aid': async (phone) => {
        // The step before stopped right after the tap on Duration, so what it opened has to be
        // declined before the page can be used again.
        await decline(phone)
        await tap(phone, 'Music List')
      },
      'breathing courses': (phone) => tap(phone, 'Relax'),
      'breathing guide': async (phone) => {
        await phone.screen.getByText('4-4-8 Method').tap()
        // Time is given in milliseconds, so the guide is seen six seconds after it was chosen.
        await phone.pass(6000)
      },
      'no alarm': async (phone) => {
        await back(phone)
        await openLamp(phone)
        await tap(phone, 'Wake Up')
      },
      'new alarm': (phone) => tap(phone, 'Add Wake Up'),
      'alarm sound': (phone) => row(phone, 'Sound').tap(),
      alarms: async (phone) => {
        // Leaves the sound page for the new alarm, which then gets its weekdays and is confirmed
        // with Yes.
        await back(phone)
        await tap(phone, 'Weekdays')
        await tap(phone, 'Yes')
      },
      'alarms of a lost lamp': async (phone) => {
        // The callback gets the serial number as its second argument instead of reading the
        // constant itself. The other `world` calls hand over outside values in the same way.
        await phone.world(({ devices }, name) => devices.find(name).pullPlug(), LAMP)
        await says(phone, 'Device Connection Failed')
      },
      'lamp offline': async (phone) => {
        await back(phone)
        await openLamp(phone)
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'settings of a lamp': async (phone) => {
        await openLamp(phone)
        await phone.screen.getByRole('switch', { name: 'Night Light' }).tap()
        // This row is waited for after the switch is tapped, and the next step opens it.
        await says(phone, 'Night Light Settings')
        await phone.screen.getByText('When turned on, the night light').scrollIntoViewIfNeeded()
      },
      'night light': (phone) => row(phone, 'Night Light Settings').tap(),
      'dark clock': async (phone) => {
        await back(phone)
        await row(phone, 'Clock Off').tap()
        await phone.screen.getByRole('switch', { name: 'Clock Off' }).tap()
      },
      'centre key': async (phone) => {
        // Answers what the Clock Off switch brought up at the end of the step before.
        await tap(phone, 'Yes')
        await row(phone, 'Center Button Settings').tap()
      },
      'clock of a lamp': async (phone) => {
        await back(phone)
        await row(phone, 'Time Configuration').tap()
        await phone.screen.getByRole('switch', { name: 'Auto-sync Network Time' }).tap()
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'music lamp, white': openMusicLamp,
      'music lamp, colours': (phone) => phone.screen.getByRole('tab', { name: 'Light Color' }).tap(),
      'music lamp, flowing light': (phone) => phone.screen.getByRole('tab', { name: 'Color Cycle' }).tap(),
      gestures: (phone) => row(phone, 'Gesture settings').tap(),
      'wave of a hand': (phone) => row(phone, 'Wave').tap(),
      'night light of a music lamp': async (phone) => {
        // Goes back twice, from Wave to the gestures and from there to the lamp.
        await back(phone)
        await back(phone)
        await phone.screen.getByRole('switch', { name: 'Night Light' }).tap()
        await row(phone, 'Night Light Settings').tap()
      },
      'speaker of a music lamp': async (phone) => {
        await back(phone)
        await tap(phone, 'Sleep-Aid')
        await says(phone, /Bluetooth speaker function/)
      },
      'sleep aid of a music lamp': async (phone) => {
        // Closes the notice about the Bluetooth speaker, which the step before left open to be
        // seen.
        await tap(phone, 'confirm')
        await tap(phone, 'Music List')
      },
      'alarm of a music lamp': async (phone) => {
        await tap(phone, 'Alarm')
        await tap(phone, 'Add Alarm')
      },
      'music lamp away': async (phone) => {
        await tap(phone, 'Yes')
        // The lamp is carried off only after the new alarm is confirmed, while it can still be
        // reached.
        await phone.world(({ devices }, name) => devices.find(name).carry(false), MUSIC_LAMP)
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'monitor without a lamp': openPairing,
      'monitor and lamp': chooseMonitor,
      'monitor and lamp, scenes': (phone) => phone.screen.getByRole('switch').last().scrollIntoViewIfNeeded(),
      'lamp wakes gently': (phone) => phone.screen.getByRole('button', { name: 'Wake up in the morning' }).tap(),
      'lamp lets sleep': async (phone) => {
        await back(phone)
        await phone.screen.getByRole('button', { name: 'Sleep aid at night' }).tap()
      },
      'lamps for a monitor': async (phone) => {
        // Takes the lamp of type 53 away from user 1001 on the server. This happens outside the
        // app, so the phone is restarted and the way to the monitor is walked again.
        await phone.world(({ server: { devices } }) => {
          const lamp = devices.of(1001).find(({ deviceType }) => deviceType === 53)
          devices.drop(devices.own(1001, lamp?.deviceId ?? ''))
        })
        await phone.restart()
        await openPairing(phone)
        await chooseMonitor(phone)
        await tap(phone, 'More Devices')
      },
    },
  },
  {
    // Ben has no lamp, so the phone plays his sleep music.
    user: 'ben@example.com',
    walk: {
      'how long the phone plays': async (phone) => {
        await openPhoneMusic(phone)
        await phone.screen.getByRole('switch', { name: 'Smart Stop' }).tap()
        await row(phone, 'Duration').tap()
      },
      'music of the phone': async (phone) => {
        await decline(phone)
        // Must come before the music is chosen, so that its download gets no answer and stays
        // under way.
        await phone.fault('file/download', { silent: true })
        await tap(phone, 'Music List')
        await tap(phone, 'Music')
        await phone.screen.getByRole('button', { name: 'Little me' }).last().tap()
      },
      // No screen links to it.
      'music of the phone in one list': async (phone) => {
        // Starts the app directly on this page, so this step doesn't depend on where the walk was.
        await phone.restart({ route: '/SleepAid', params: {} })
        await tap(phone, 'Music List')
      },
    },
  },
] satisfies Visit[]
