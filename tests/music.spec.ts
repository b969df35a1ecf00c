/*
 * Compares what the page shows with the simulated phone's player and stored files, through play,
 * pause, track changes, refusals, lost network and the end of the chosen time. Taps go to the
 * page, while faults, network changes and the headset act on the simulated phone, and `phone.pass`
 * moves the time on. A read of the phone's state happens once unless it is polled, so it has to
 * follow a visible reaction of the page.
 */
import { MS_PER_MINUTE } from '../sim/units'
import { says as reads, row, tap } from './hand'
import { expect, type PhoneInHand, test } from './phone'

// Ben has no lamp, so the phone plays his sleep music.
test.use({ user: 'ben@example.com' })

/**
 * The exact name keeps out the button that is found by `/Sleep-Aid Music ./`, whose name goes on
 * after these words.
 */
const player = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Sleep-Aid Music', exact: true })
const next = ({ screen }: PhoneInHand) => screen.getByRole('button', { name: 'Next Track' })
/** Checks a short message at the bottom of the screen. */
const says = ({ screen }: PhoneInHand, text: string) =>
  expect(screen.locator('.qv-toast').getByText(text)).toBeVisible()
const shows = ({ screen }: PhoneInHand, track: string) => expect(screen.getByText(track)).toBeVisible()

/**
 * The attribute is awaited, but the player is read just once, so the read has to come second.
 * State 0 counts as playing.
 */
const plays = async (phone: PhoneInHand, playing: boolean) => {
  await expect(player(phone)).toHaveAttribute('aria-pressed', String(playing))
  expect(await phone.world((world) => world.phone.player.state === 0)).toBe(playing)
}

test('music plays, also without network, until the chosen time is over', async ({ phone }) => {
  await shows(phone, 'Moonlight')
  await player(phone).tap()
  await plays(phone, true)
  await next(phone).tap()
  await shows(phone, 'Little me')
  await phone.world((world) => world.phone.player.pressHeadset())
  await plays(phone, false)

  await phone.fault('audioPlay/play', { refuse: -3 }, 1)
  await player(phone).tap()
  await says(phone, 'Failed')
  await plays(phone, false)

  // Moonlight was already played at the start of this test, so it must be able to play again with
  // network 0.
  await phone.world((world) => world.phone.change({ network: 0 }))
  await next(phone).tap()
  await shows(phone, 'Moonlight')
  await plays(phone, true)
  await player(phone).tap()
  await plays(phone, false)
  await player(phone).tap()
  await plays(phone, true)
  await phone.pass(46 * MS_PER_MINUTE)
  await plays(phone, false)
})

test('music is downloaded over mobile data only after the user has agreed', async ({ phone }) => {
  const question = phone.screen.getByRole('dialog')
  const loaded = () => phone.world((world) => world.phone.memory.files[1])
  await shows(phone, 'Moonlight')
  await phone.world((world) => world.phone.change({ network: 0 }))
  await next(phone).tap()
  await says(phone, 'No Network Connection')

  await phone.world((world) => world.phone.change({ network: 1 }))
  await next(phone).tap()
  await question.getByRole('button', { name: 'Cancel' }).tap()
  await expect(question).toBeHidden()
  expect(await loaded()).toEqual(['/music/1'])
  await next(phone).tap()
  await question.getByRole('button', { name: 'confirm' }).tap()
  await shows(phone, 'Little me')
  expect(await loaded()).toEqual(['/music/1', '/music/2'])
})

test('an album is downloaded track by track, and its music ends after the chosen time', async ({ phone }) => {
  const { screen } = phone
  // Gives the id of the playing track, or false when nothing plays, so one call tells both whether
  // there is music and which.
  const plays = () => phone.world(({ phone: { player } }) => player.state === 0 && player.id)
  const track = screen.locator('[aria-current]').first()
  await screen.getByRole('button', { name: /Sleep-Aid Music ./ }).tap()
  await screen.getByRole('button', { name: 'Music', exact: true }).tap()
  await expect.poll(plays).toBeTruthy()
  const before = await plays()

  await tap(phone, 'Music List')
  await screen.getByRole('button', { expanded: false }).tap()
  await expect.poll(plays).toBe(false)
  await phone.fault('file/download', { refuse: -4 }, 1)
  await track.tap()
  await says(phone, 'No Network Connection')
  await track.tap()
  await expect(track.getByRole('progressbar')).toBeHidden()
  // The third tap on the same track: the first download was refused, the second tap loaded the
  // file, and this one plays it.
  await track.tap()
  await expect.poll(plays).toBeTruthy()
  expect(await plays()).not.toBe(before)

  await screen.getByRole('switch', { name: 'Smart Stop' }).tap()
  await row(phone, 'Duration').tap()
  await screen.getByText('15 min').tap()
  await tap(phone, 'Done')
  await reads(phone, /stop automatically in 15 mins/)
  // 14 minutes are still within the 15 chosen, and 2 more make 16, so the music must end between
  // the two checks.
  await phone.pass(14 * MS_PER_MINUTE)
  expect(await plays()).toBeTruthy()
  await phone.pass(2 * MS_PER_MINUTE)
  expect(await plays()).toBe(false)
  await phone.restart()
  await screen.getByRole('button', { name: /Sleep-Aid Music ./ }).tap()
  await reads(phone, /stop automatically in 15 mins/)
})
