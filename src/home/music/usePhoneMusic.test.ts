/*
 * Runs the composable in an effect scope without a page: a tap starts a track that must be
 * downloaded first, the phone is locked, and the test records when the player starts.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { openWorld, pass, passHours, signIn } from '../../../tests/world'
import { albumTracks } from '../../devices/music/tracks'
import { followPhone } from '../../store/followPhone'
import { usePhoneMusic } from './usePhoneMusic'

/** Has no devices yet. */
const NOAH = 1005

test.each([
  { messages: 'kept', loses: false, begins: [2] },
  { messages: 'lost', loses: true, begins: [] },
])('music begins right after its download, and never hours later: messages $messages', async ({ loses, begins }) => {
  const world = openWorld()
  const { phone, clock } = world
  await signIn(world, NOAH)
  followPhone()
  const screen = effectScope()
  const music = screen.run(usePhoneMusic) as ReturnType<typeof usePhoneMusic>
  await pass(1000)
  const tapped = clock.now()
  const began: number[] = []
  vi.spyOn(phone.player, 'play').mockImplementation(() => void began.push(Math.floor((clock.now() - tapped) / 1000)))
  music.play(albumTracks()[2])
  await pass(1000)
  // The tap was a second ago, so the download is still under way. With kept messages the player
  // starts in second 2, with lost ones not even after the return.
  phone.lock(loses)
  await passHours(3)
  phone.foreground()
  await pass(5000)
  expect(began).toEqual(begins)
  screen.stop()
})
