/*
 * Follows monitors from a night's sleep to the night on the server. The simulated world moves a
 * monitor to a sleeper, away or out of reach, hours are passed in a moment, and the page must then
 * sync by itself, ask first or wait for a tap. The tests for syncing end by counting the nights on
 * the server, since a message alone doesn't prove an upload.
 */
import type { BluetoothMonitor } from '../sim/devices/monitors/bluetoothMonitor'
import { MS_PER_HOUR } from '../sim/units'
import { says, tab, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'
import { sleepOn, storePastNights } from './screens/nearby'

const PILLOW = 'W35TH00000083'
const CLIP_ON = 'G736T00000017'

test.use({ user: 'nina@example.com' })
test.slow()

const move = (phone: PhoneInHand, to: 'asleep' | 'away') =>
  phone.world(({ devices }, [name, place]) => devices.find(name).move(place as 'away'), [PILLOW, to])

/** Opens another tab first: without live data the time passes faster. */
async function sleep(phone: PhoneInHand, hours: number) {
  await tab(phone, 'Device').tap()
  await phone.pass(hours * MS_PER_HOUR)
}

/**
 * Reads the count once, without waiting, so call it after the page has reported success. An
 * unknown account counts as 0.
 */
const nightsOnServer = (phone: PhoneInHand) =>
  phone.world(({ server }) => {
    const nina = server.accounts.named('nina@example.com')
    return nina ? server.nights.count(nina.userId) : 0
  })

test('a pillow sends the heart rate in the evening, and in the morning its night is synced by itself', async ({
  phone,
}) => {
  await says(phone, 'Off pillow')
  await move(phone, 'asleep')
  await phone.pass(10_000)
  await says(phone, 'BPM')
  await sleep(phone, 9)
  await tab(phone, 'Home').tap()
  await says(phone, 'Sync Successful!')
  await says(phone, 'Today')
  expect(await nightsOnServer(phone)).toBe(1)
})

test('after some weeks without the phone the user is asked first, and then all nights are synced', async ({
  phone,
}) => {
  await says(phone, 'Off pillow')
  await move(phone, 'asleep')
  await sleep(phone, 4)
  await move(phone, 'away')
  await phone.pass(MS_PER_HOUR / 2)
  // The night just slept and these 20 make the 21 that the page must name after the restart and
  // the server must hold in the end.
  await storePastNights(phone, 20)
  await phone.restart()
  await says(phone, /21/)
  await phone.screen.getByRole('dialog').getByRole('button', { name: 'Sync' }).tap()
  await phone.pass(5000)
  await says(phone, 'Sync Successful!')
  expect(await nightsOnServer(phone)).toBe(21)
})

test('when the pillow is out of reach the user is told once, and can reconnect with a tap', async ({ phone }) => {
  const alert = phone.screen.getByRole('dialog')
  await says(phone, 'Off pillow')
  await phone.world(({ devices }, name) => devices.find(name).carry(false), PILLOW)
  await alert.getByText('Cancel').tap()
  await expect(alert).toBeHidden()
  await phone.pass(60_000)
  // The alert was dismissed a minute ago. Waiting for this status first makes the next check prove
  // that the question didn't come back.
  await says(phone, 'Is Not Connected')
  await expect(alert).toBeHidden()
  // This attempt is made while the pillow is out of reach. It is carried back before the second
  // tap, which can then succeed.
  await tap(phone, 'Reconnect')
  await phone.pass(11_000)
  await phone.world(({ devices }, name) => devices.find(name).carry(true), PILLOW)
  await tap(phone, 'Reconnect now')
  await says(phone, 'Off pillow')
})

test('a clip-on monitor records in its hours without the phone, and in the morning a tap syncs the night', async ({
  phone,
}) => {
  await says(phone, 'Off pillow')
  await sleepOn(phone, CLIP_ON)
  await phone.screen.getByRole('button', { name: 'Monitoring Time' }).tap()
  await says(phone, 'Set Monitoring Time')
  await phone.screen.locator('.van-picker-column').first().getByText('23').tap()
  await says(phone, '23:00')
  await tap(phone, 'Yes')
  await says(phone, '23:00~07:00')
  // From 23:00 to 07:00 are 8 hours, which the monitor holds as 480 minutes beside its starting
  // time.
  expect(await phone.world(({ devices }, name) => devices.find<BluetoothMonitor>(name).state.hours, CLIP_ON)).toEqual({
    hour: 23,
    minute: 0,
    duration: 480,
  })
  await phone.world(({ devices }, name) => devices.find(name).move('asleep'), CLIP_ON)
  // From here until the 11 hours are over the monitor is out of reach, so the night must come from
  // what it recorded alone.
  await phone.world(({ devices }, name) => devices.find(name).carry(false), CLIP_ON)
  await phone.screen.getByRole('dialog').getByText('Confirm').tap()
  await sleep(phone, 11)
  await phone.world(({ devices }, name) => devices.find(name).carry(true), CLIP_ON)
  await tab(phone, 'Home').tap()
  await tap(phone, 'Sync')
  await says(phone, 'Sync Successful!')
  expect(await nightsOnServer(phone)).toBe(1)
})
