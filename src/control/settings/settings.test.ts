/*
 * Opens setting pages against a simulated server and simulated clocks, and delays, loses or
 * refuses their answers. The first tests expect stored dark hours to appear once they can be read.
 * The later ones compare the server's record before and after a save, since a form that hasn't
 * loaded must not write its defaults there.
 */
import { beforeEach, expect, test } from 'vitest'
import type { World } from '../../../sim/world'
import { open, openBedroom, says, tap, twin } from '../../../tests/bedroom'
import { deviceOf } from '../../../tests/nearby'

let world: World

beforeEach(async () => {
  world = await openBedroom()
})

/**
 * A cell's text is its title followed by its value, so the title alone means that no value is
 * shown.
 */
const row = (title: string) =>
  [...document.querySelectorAll('.qv-cell')].find(({ textContent }) => textContent?.startsWith(title))?.textContent

const ASLEEP = { sleepFlag: 1, startHour: 22, startMinute: 0, endHour: 7, endMinute: 0 }

test('the dark hours of a clock are shown as soon as it is connected, and never as off before', async () => {
  const clock = twin('TD640B')
  clock.state.darkHours = ASLEEP
  // Out of reach before the page opens, so the first reading can't succeed.
  clock.carry(false)
  await open('TD640B', '/td640bIndex/tab-light', {}, 30_000)
  expect(row('Clock Off')).toBe('Clock Off')
  clock.carry(true)
  await tap('Retry', 5000)
  expect(row('Clock Off')).toMatch(/10:00.*7:00/)
})

test.each([
  ['TD640B', '/td640bIndex/tab-light', 'td640bBleApi.getTimeDormantInfo'],
  ['TD650W', '/td650wIndex/tab-light', '/pro/other/clockdormancy/get'],
] as const)('the dark hours of a %s are shown although the first answer was lost', async (kind, screen, reading) => {
  twin(kind).state.darkHours = ASLEEP
  const { sleepFlag } = ASLEEP
  // The same hours as in the clock's own state, so that one test body serves both kinds.
  world.server.lamps.of(deviceOf(kind).deviceId).darkHours = {
    sleepFlag,
    sleepStarttime: '22:00',
    sleepEndtime: '07:00',
  }
  // Only the first answer is lost; the minute after opening leaves time for another attempt.
  world.faults.set(reading, { lost: true }, 1)
  await open(kind, screen, {}, 60_000)
  expect(row('Clock Off')).toMatch(/10:00.*7:00/)
})

/** How the clock reacts to the user's monitor, as the server has it. */
const pairing = () => world.server.lamps.pairingOf(deviceOf('TD650W').deviceId)

test('what a page saves before it has loaded changes nothing that the user hasn’t chosen', async () => {
  Object.assign(pairing(), { morningAwakeRange: 30, nightSleepFlag: 0 })
  // The answer takes 3000 ms, but “Yes” is tapped after 1000.
  world.faults.set('/pro/td650/clock/config/getIntelligentDevice', { late: 3000 })
  await open('TD650W', '/morningWakeup', {}, 1000)
  expect(says()).not.toMatch(/\d min/)
  await tap('Yes', 8000)
  expect(pairing()).toMatchObject({ morningAwakeRange: 30, nightSleepFlag: 0 })
  await open('TD650W', '/morningWakeup', {}, 100)
  expect(says()).toContain('30 min')
})

test('the same holds when a page couldn’t load at first', async () => {
  Object.assign(pairing(), { nightSleepFlag: 0, closeLight: 0 })
  world.faults.set('/pro/td650/clock/config/getIntelligentDevice', { refuse: 1 })
  await open('TD650W', '/eveningSleep', {}, 1000)
  await tap('Yes', 1000)
  expect(pairing()).toMatchObject({ nightSleepFlag: 0, closeLight: 0 })

  // The page is still the same one, so this second tap has to load before it saves.
  world.faults.clear()
  await tap('Yes', 1000)
  // `closeLight` keeps the server's 0.
  expect(pairing()).toMatchObject({ nightSleepFlag: 1, closeLight: 0, closeMusic: 1 })
})
