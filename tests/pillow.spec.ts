/*
 * Lets a simulated music pillow play, ring and stop, and checks its state in the simulated world
 * rather than only the page. `move` changes what the sleeper does, `carry` takes the phone away
 * from the pillow or back, and `sounds` waits for what is to be heard. The first test sets
 * everything up while the phone is near, then takes it away, so that whatever follows comes from
 * the pillow alone. The other two refuse single Bluetooth calls to see how the page recovers.
 */
import type { MusicPillow } from '../sim/devices/monitors/musicPillow'
import { MS_PER_MINUTE } from '../sim/units'
import { says, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'
import { MUSIC_PILLOW, openPillow } from './screens/pillow'

test.use({ user: 'nina@example.com' })
test.slow()

/**
 * Polls, because a tap on the page needs some time to reach the pillow.
 */
const sounds = (phone: PhoneInHand, sound: string) =>
  expect
    .poll(() => phone.world(({ devices }, name) => devices.find<MusicPillow>(name).state.sound, MUSIC_PILLOW))
    .toBe(sound)

/**
 * `world` hands over just one argument, so name and place travel as an array. Its elements count
 * as plain strings there, hence the cast.
 */
const move = (phone: PhoneInHand, to: 'awake' | 'asleep' | 'away') =>
  phone.world(({ devices }, [name, place]) => devices.find(name).move(place as 'away'), [MUSIC_PILLOW, to])

const carry = (phone: PhoneInHand, near: boolean) =>
  phone.world(({ devices }, [name, near]) => devices.find(String(name)).carry(Boolean(near)), [MUSIC_PILLOW, near])

const recordsSince = (phone: PhoneInHand) =>
  phone.world(({ devices }, name) => devices.find<MusicPillow>(name).state.sides[0].collectingSince, MUSIC_PILLOW)

test('the pillow plays music and rings without the phone, and is silent when the user gets up', async ({ phone }) => {
  const { screen } = phone
  await openPillow(phone, 'Sleep-Aid Music')
  await move(phone, 'awake')
  // Taken once the user lies on the pillow. The same value after the phone has gone shows that the
  // recording was not started anew.
  const since = await recordsSince(phone)
  await tap(phone, 'Music')
  await sounds(phone, 'music')
  await screen.getByRole('switch', { name: 'Smart Stop' }).tap()
  await phone.pressBack()

  await phone.pass(10_000)
  await says(phone, 'BPM')
  await tap(phone, 'Alarm')
  await tap(phone, 'Add Alarm')
  await tap(phone, 'Yes')
  await expect(screen.getByRole('switch', { name: /^08:00/ })).toBeChecked()
  await screen.getByRole('switch', { name: 'Leave pillow alarm switch' }).tap()
  await screen.getByRole('button', { name: /After leaving the pillow/ }).tap()
  await tap(phone, 'Ok')
  await tap(phone, 'Turn Off the Alarm')
  await tap(phone, 'Done')
  await says(phone, /automatically turn off the alarm\./)

  // From here on the phone is out of reach: the music must go on, and must still stop when the
  // user falls asleep.
  await carry(phone, false)
  await says(phone, 'Device Connection Failed')
  await sounds(phone, 'music')
  await move(phone, 'asleep')
  await sounds(phone, 'nothing')
  expect(await recordsSince(phone)).toBe(since)
  // Hour 32 runs over into the next day and means 8:00 there. At 22:00 this gives 10 hours.
  const left = await phone.world(({ clock }) => new Date(clock.now()).setHours(32, 0, 0) - clock.now())
  await phone.pass(left - MS_PER_MINUTE)
  // Makes sure that the user sleeps on the pillow when the alarm is due. The clock stands one
  // minute before 8:00, and the two minutes that follow lead to one minute after it.
  await move(phone, 'asleep')
  await phone.pass(2 * MS_PER_MINUTE)
  await sounds(phone, 'alarm')
  await move(phone, 'away')
  await sounds(phone, 'nothing')
})

test('the phone’s music on the pillow ends as the user has set it, and after a refusal the switch goes back', async ({
  phone,
}) => {
  const { screen } = phone
  await openPillow(phone, 'Bluetooth audio')
  const asleep = screen.getByRole('switch', { name: 'Smart playback stop' })
  // A new pillow first gets the default settings.
  await expect(asleep).toBeVisible()
  // Only the first tap is refused, so the switch falls back once and the second tap holds.
  await phone.fault('w672mBleApi.smartStopPlay', { refuse: -1 }, 1)
  await asleep.tap()
  await says(phone, 'Failed')
  await expect(asleep).not.toBeChecked()
  await asleep.tap()
  await expect(asleep).toBeChecked()
  // The music now comes from the phone, which the pillow reports as 'phone' and not as 'music'.
  // The setting for falling asleep must end this too.
  await phone.world(({ devices }, name) => devices.find<MusicPillow>(name).pressMusicKey(), MUSIC_PILLOW)
  await sounds(phone, 'phone')
  await move(phone, 'asleep')
  await sounds(phone, 'nothing')
})

test('when the pillow can’t send its alarms the page doesn’t blame the network, and shows them after reconnecting', async ({
  phone,
}) => {
  // Without a count the fault holds for each request until the empty one below replaces it, so
  // repeated attempts by the app fail as well.
  await phone.fault('w672mBleApi.getAlarmConfig', { refuse: -1 })
  await openPillow(phone, 'Alarm')
  await says(phone, 'Failed')
  await phone.fault('w672mBleApi.getAlarmConfig', {})
  await phone.screen.getByRole('main').getByRole('button').first().tap()
  await says(phone, 'No Alarm')
})
