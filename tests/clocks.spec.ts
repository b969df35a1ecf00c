/*
 * Checks that alarm clocks do their work over whole simulated nights, with the phone away or
 * together with a monitor. A test sets the clock up through the app, lets hours pass, and reads
 * with `does` what the simulated device itself shines and plays. `addAlarm` and `sleepUntilEight`
 * belong together, because the added alarm is the one for 8:00. Other tests let a command fail and
 * check that the switch on the screen returns to its old state.
 */
import type { ClockLamp } from '../sim/devices/lamps/clockLamp'
import { MS_PER_MINUTE } from '../sim/units'
import { row, says, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const NEARBY = { name: 'td640b', serial: 'TD9B000000029' }
/**
 * The name has a non-breaking hyphen; with an ordinary one the row would not be found.
 */
const LIGHT = { name: 'RV2260‑5', serial: 'RV35000000024' }
const ON_WIFI = { name: 'td650w', serial: 'TD55W00000053' }
const MONITOR = 'KTV3000000089'

// Whole nights are simulated.
test.slow()

/**
 * The expected values and those of the device have the same names: inside the callback they are
 * the device's, in `toEqual` the expected ones. It polls, since a command needs some time to reach
 * the clock.
 */
const does = (phone: PhoneInHand, { serial }: typeof NEARBY, shines: string, plays: boolean) =>
  expect
    .poll(() =>
      phone.world(({ devices }, name) => {
        const { shines, plays } = devices.find<ClockLamp>(name).state
        return [shines, plays]
      }, serial),
    )
    .toEqual([shines, plays])

/**
 * Keeps the time that the new alarm is offered with, and checks that it is 08:00 and switched on.
 */
const addAlarm = async (phone: PhoneInHand) => {
  await tap(phone, 'Alarm')
  await tap(phone, 'Add Alarm')
  await tap(phone, 'Yes')
  await expect(phone.screen.getByRole('switch', { name: /^08:00/ })).toBeChecked()
}

/** Lets time pass until so many minutes after 8:00. A negative number means before. */
async function sleepUntilEight(phone: PhoneInHand, minutes: number) {
  // Hour 32 is 8:00 on the next calendar day: at 21:16 that leaves 10 hours and 44 minutes. Call
  // it before midnight; after midnight it would mean the morning of the following day.
  const left = await phone.world(({ clock }) => new Date(clock.now()).setHours(32, 0, 0) - clock.now())
  await phone.pass(left + minutes * MS_PER_MINUTE)
}

test.describe('a user with a Bluetooth clock', () => {
  test.use({ user: 'ida@example.com' })

  test('uses its sleep aid and its alarm while the phone is out of reach', async ({ phone }) => {
    await row(phone, NEARBY.name).tap()
    await does(phone, NEARBY, 'light', false)
    await tap(phone, 'Sleep-Aid')
    await does(phone, NEARBY, 'sleepAid', true)
    await addAlarm(phone)
    // From here on the clock is on its own: the sleep aid has to end and the alarm has to start
    // without any command from the phone.
    await phone.world(({ devices }, name) => devices.find(name).carry(false), NEARBY.serial)
    await says(phone, 'Device Connection Failed')
    await phone.pass(46 * MS_PER_MINUTE)
    await does(phone, NEARBY, 'off', false)
    await sleepUntilEight(phone, 1)
    await does(phone, NEARBY, 'alarm', true)

    // The clock's page opens on the last tab, and doesn't switch the light on.
    await phone.world(({ devices }, name) => devices.find<ClockLamp>(name).pressKey(), NEARBY.serial)
    await phone.world(({ devices }, name) => devices.find(name).carry(true), NEARBY.serial)
    await phone.restart()
    await row(phone, NEARBY.name).tap()
    // This switch is on the alarm tab, so seeing it shows which tab was opened. The clock must
    // still be off afterwards, unlike at the first visit, which turned the light on.
    await expect(phone.screen.getByRole('switch', { name: /^08:00/ })).toBeChecked()
    await does(phone, NEARBY, 'off', false)
  })

  test('uses the scent of a light in the evening and in the morning while the phone is out of reach', async ({
    phone,
  }) => {
    await row(phone, LIGHT.name).tap()
    await does(phone, LIGHT, 'light', false)
    await tap(phone, 'Sleep-Aid')
    await does(phone, LIGHT, 'sleepAid', true)
    // Nothing has been tapped to choose this strength: it is selected as soon as the sleep aid
    // runs.
    await expect(phone.screen.getByRole('button', { name: 'Moderate' })).toHaveAttribute('aria-pressed', 'true')
    await tap(phone, 'Aroma Timer')
    await tap(phone, 'Add Aroma Timer')
    await tap(phone, 'Yes')
    await says(phone, 'Duration: 1.5hour')
    await addAlarm(phone)
    await phone.world(({ devices }, name) => devices.find(name).carry(false), LIGHT.serial)
    await says(phone, 'Device Connection Failed')
    await phone.pass(31 * MS_PER_MINUTE)
    await does(phone, LIGHT, 'off', false)
    await sleepUntilEight(phone, 1)
    await does(phone, LIGHT, 'alarm', true)
  })

  test('reads that the clock is being set up, and the switch goes back', async ({ phone }) => {
    await row(phone, NEARBY.name).tap()
    await does(phone, NEARBY, 'light', false)
    // Only one command is refused, so the later tap on a colour meets the state `settingUp` and
    // not this fault.
    await phone.fault(`${NEARBY.serial}.setSystemConfigInfo`, { refuse: -1 }, 1)
    const format = phone.screen.getByRole('switch', { name: '12-Hour Time' })
    await format.tap()
    await says(phone, 'Failed')
    // The switch was on before the tap. It has to be on again after the refusal, since the clock
    // has kept its format.
    await expect(format).toBeChecked()
    await phone.world(({ devices }, name) => {
      devices.find<ClockLamp>(name).state.settingUp = true
    }, NEARBY.serial)
    await phone.screen.getByRole('button', { name: 'Light Color 5' }).tap()
    await says(phone, /entered configuration mode/)
  })
})

test.describe('a user with a Wi-Fi clock', () => {
  test.use({ user: 'anna@example.com' })

  test('sleeps without light and music, and is woken gently, since the clock works with the monitor', async ({
    phone,
  }) => {
    // Gives the monitor and the clock their roles directly on the server. Both serials go in as
    // one argument, because the callback works with the values handed to it.
    await phone.world(
      ({ devices, server }, serials) => {
        const { userId = 0 } = server.accounts.named('anna@example.com') ?? {}
        server.scenes.setRole(userId, 'monitor', devices.find(serials.monitor))
        server.scenes.setRole(userId, 'sleepAid', devices.find(serials.clock))
      },
      { monitor: MONITOR, clock: ON_WIFI.serial },
    )
    // The roles were changed behind the app's back; the restart lets it load them.
    await phone.restart()
    await row(phone, ON_WIFI.name).tap()
    await addAlarm(phone)
    await tap(phone, 'Sleep-Aid')
    await does(phone, ON_WIFI, 'sleepAid', true)
    await expect(phone.screen.getByText('Sleep-aid lights and music')).toBeHidden()
    await phone.world(({ devices }, name) => devices.find(name).move('asleep'), MONITOR)
    // No time is passed by hand here: it is the monitor's report of sleep that turns the clock
    // off.
    await does(phone, ON_WIFI, 'off', false)
    await expect(phone.screen.getByRole('button', { name: 'Sleep-Aid Light' })).toHaveAttribute('aria-pressed', 'false')

    // At 7:50 the user still sleeps, and the clock stays off. As soon as the monitor reports that
    // the user is awake, the alarm begins, ten minutes before the set time.
    await sleepUntilEight(phone, -10)
    await phone.world(({ devices }, name) => devices.find(name).move('asleep'), MONITOR)
    await does(phone, ON_WIFI, 'off', false)
    await phone.world(({ devices }, name) => devices.find(name).move('awake'), MONITOR)
    await does(phone, ON_WIFI, 'alarm', true)
  })

  test('reads what to do when the server can’t send an alarm to the clock', async ({ phone }) => {
    await row(phone, ON_WIFI.name).tap()
    await does(phone, ON_WIFI, 'light', false)
    await tap(phone, 'Alarm')
    // The server refuses a single update. The switch was off before the tap and has to be off
    // again at the end.
    await phone.fault('/pro/td650/clock/config/update', { refuse: 1013 }, 1)
    const builtIn = phone.screen.getByRole('switch').first()
    await expect(builtIn).not.toBeChecked()
    await builtIn.tap()
    await says(phone, /connected to a valid WLAN/)
    await tap(phone, 'Check Help')
    // The help opens outside the app, so the test reads the list of addresses that the simulated
    // phone was asked to open. They are joined into one text to search for a part of an address.
    await expect
      .poll(() => phone.world((world) => world.phone.elsewhere.map(({ url }) => url).join()))
      .toContain('td650w_connect_fail')
    await expect(builtIn).not.toBeChecked()
  })
})
