/*
 * Visits the pages of clocks and aroma lamps: light, sleep aid, alarms, timers and what appears
 * when a device is lost. `open` makes a step for each lamp and returns once its light is on, so
 * later steps can rely on the connection. In a `walk` the steps share one open lamp, and each
 * takes over the dialog or page that the one before left behind. The cases of a lost lamp under
 * `screens` open theirs afresh, since the loss would spoil the steps after it.
 */
import type { Visit } from '../../scripts/look/visit'
import type { ClockLamp } from '../../sim/devices/lamps/clockLamp'
import { back, decline, row, says, tab, tap } from '../hand'
import { expect, type PhoneInHand } from '../phone'

/**
 * Limited to the main part and to the exact name, because a tab is called 'Lighting' too.
 */
const lighting = ({ screen }: PhoneInHand) =>
  screen.getByRole('main').getByRole('button', { name: 'Lighting', exact: true })

const open = (name: string) => async (phone: PhoneInHand) => {
  await row(phone, name).tap()
  // The pressed state shows that the lamp's state has reached the page. Without the wait a step
  // could act on a lamp that isn't connected yet.
  await expect(lighting(phone)).toHaveAttribute('aria-pressed', 'true')
}
const openWifi = open('TD650W')
const openNearby = open('TD640B')
const openAroma = open('RV2260-7')
const openLight = open('Aroma Lamp RV2260-5')

/** Adds entries until the lamp's list is full. The first one is on the screen already. */
async function fill(phone: PhoneInHand, add: string) {
  // Confirms the entry whose form the step before has opened, so one exists when the loop begins.
  await tap(phone, 'Yes')
  for (let count = 1; count < 5; count++) {
    // Waits until the last entry is in the list before adding another. The loop runs for 1 to 4
    // and adds four entries to the first, five in all.
    await expect(phone.screen.getByRole('switch')).toHaveCount(count)
    await tap(phone, add)
    await tap(phone, 'Yes')
  }
  await expect(phone.screen.getByRole('switch')).toHaveCount(5)
}

/**
 * Carries the lamp out of Bluetooth reach. It keeps its power, unlike the clock whose plug is
 * pulled.
 */
const lose = (phone: PhoneInHand, serial: string) =>
  phone.world(({ devices }, serial) => devices.find(serial).carry(false), serial)

export default [
  {
    user: 'anna@example.com',
    walk: {
      'clock lit': openWifi,
      'dark hours of a clock': async (phone) => {
        await row(phone, 'Clock Off').tap()
        await phone.screen.getByRole('switch', { name: 'Clock Off' }).tap()
      },
      // In these hours its display is off.
      'clock with dark hours': async (phone) => {
        // Saves the hours that the switch has just turned on. The row then shows when they begin.
        await tap(phone, 'Yes')
        await expect(row(phone, 'Clock Off')).toContainText('10:00 p.m.')
      },
      'clock dark': (phone) => lighting(phone).tap(),
      'clock opens albums': async (phone) => {
        await tap(phone, 'Sleep-Aid')
        await tap(phone, 'Music List')
      },
      'alarms of a clock': (phone) => tap(phone, 'Alarm'),
      'alarm of a clock': (phone) => tap(phone, 'Add Alarm'),
      'clock offline': async (phone) => {
        // Saves the alarm form left open by the last step, then returns to the light before the
        // clock loses its power.
        await tap(phone, 'Yes')
        await tab(phone, 'Lighting').tap()
        await phone.world(({ devices }) => devices.find<ClockLamp>('TD55W00000053').pullPlug())
      },
    },
  },
  {
    user: 'ida@example.com',
    walk: {
      'aroma light': openLight,
      'aroma light dark': async (phone) => {
        // The names of colours end with their numbers in every language.
        await phone.screen.getByRole('button', { name: / 6$/ }).tap()
        await lighting(phone).tap()
      },
      'aroma light helps to sleep': async (phone) => {
        await tap(phone, 'Sleep-Aid')
        // The page is ready when one of the strengths is marked as chosen.
        await expect(phone.screen.getByRole('button', { name: 'Moderate' })).toHaveAttribute('aria-pressed', 'true')
      },
      'key of an aroma light': (phone) => row(phone, 'Center Button Settings').tap(),
      'evening with an aroma light is over': async (phone) => {
        // Leaves the settings of the key, then lets 31 minutes pass, so that a sleep aid of half
        // an hour has run out.
        await back(phone)
        await phone.pass(31 * 60_000)
      },
      'no aroma timer': async (phone) => {
        await tap(phone, 'Aroma Timer')
        await says(phone, 'Currently No Aroma Timer')
      },
      'timer of an aroma light': (phone) => tap(phone, 'Add Aroma Timer'),
      'five aroma timers': (phone) => fill(phone, 'Add Aroma Timer'),
      'no alarm of an aroma light': async (phone) => {
        await tap(phone, 'Alarm')
        await says(phone, 'No Alarm')
      },
      'alarm of an aroma light': (phone) => tap(phone, 'Add Alarm'),
      'alarm sound of an aroma light': (phone) => row(phone, 'Sound').tap(),
      'five alarms of an aroma light': async (phone) => {
        // Returns from the choice of a sound to the alarm form, which the first 'Yes' in `fill`
        // then saves.
        await back(phone)
        await fill(phone, 'Add Alarm')
      },
      'timers of a lost aroma light': async (phone) => {
        await tap(phone, 'Aroma Timer')
        // The lamp has kept its five timers from the earlier step, so the page shows a full list
        // without a connection.
        await lose(phone, 'RV35000000024')
        await says(phone, 'Device Connection Failed')
      },
    },
    screens: {
      'aroma light is lost': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Sleep-Aid')
        await lose(phone, 'RV35000000024')
        await says(phone, 'Device Connection Failed')
      },
      'aroma light is lost while it shines': async (phone) => {
        await openLight(phone)
        await lose(phone, 'RV35000000024')
        await says(phone, 'Device Connection Failed')
      },
      'clock nearby is lost': async (phone) => {
        await openNearby(phone)
        await lose(phone, 'TD9B000000029')
        await says(phone, 'Device Connection Failed')
      },
    },
  },
  {
    user: 'ida@example.com',
    walk: {
      'clock nearby': openNearby,
      'how long a clock plays': async (phone) => {
        await tap(phone, 'Sleep-Aid')
        await row(phone, 'Duration').tap()
      },
      'speaker of a clock': async (phone) => {
        // Closes the choice of a duration, which would otherwise cover the tabs.
        await decline(phone)
        await tab(phone, 'Lighting').tap()
        await row(phone, 'Bluetooth Speaker').tap()
      },
      'PIN of a clock': (phone) => phone.screen.getByRole('switch', { name: 'Bluetooth Paring Verification' }).tap(),
    },
  },
  {
    user: 'ida@example.com',
    walk: {
      'aroma lamp': openAroma,
      aroma: async (phone) => {
        // The strength is chosen on the sleep aid page, so that page has to be opened first.
        await tap(phone, 'Sleep-Aid')
        await tap(phone, 'Fast')
      },
      'centre key of an aroma lamp': (phone) => row(phone, 'Center Button Settings').tap(),
      'aroma timer': (phone) => phone.restart({ route: '/rv22607AromaTimingAlarm?deviceType=25&mode=add', params: {} }),
    },
  },
] satisfies Visit[]
