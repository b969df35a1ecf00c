import { mount, type VueWrapper } from '@vue/test-utils'
import { beforeAll, expect, test } from 'vitest'
import { loadTexts } from '../../i18n'
import type { MusicAlbum, MusicTrack } from '../../platform/server/records'
import MusicPlayer from './MusicPlayer.vue'

/**
 * The id of a track is the length of its name: Rain 4, Birds 5, Thunder 7. So Rain is the same
 * track in two albums, while different tracks in one test need names of different lengths.
 */
const albumOf = (albumName: string, ...names: string[]): MusicAlbum => ({
  albumName,
  indexPic: '',
  localMusic: names.map((name) => ({ seqid: name.length, name, filePath: '' })),
})

beforeAll(() => loadTexts('en-us'))

/** A device that plays every requested track. */
function play(albums: MusicAlbum[], tapPauses: boolean, track = 'Rain'.length) {
  // `page` is assigned only after `mount` returns, so this must not be called while the player is
  // being mounted.
  const set = (change: object): Promise<void> => page.setProps(change)
  const page: VueWrapper = mount(MusicPlayer, {
    props: {
      albums,
      track,
      playing: true,
      volume: 5,
      loudest: 16,
      tapPauses,
      play: ({ seqid }: MusicTrack) => set({ track: seqid, playing: true }),
      pause: () => set({ playing: false }),
      setVolume: async () => true,
      // Opening an album selects its first track, so an album without tracks would throw here.
      onOpen: ({ localMusic: [{ seqid }] }: MusicAlbum) => set({ track: seqid }),
    },
  })
  const tap = (name: string) =>
    page
      .findAll('button')
      .find((button) => button.text() === name)
      ?.trigger('click')
  return {
    tap,
    press: (name: string) => page.get(`[aria-label="${name}"]`).trigger('click'),
    // Gives false when paused, otherwise the title in the heading.
    hears: () => page.getComponent(MusicPlayer).props('playing') && page.get('h3').text(),
  }
}

test('after a track that is in two albums comes the next one of the open album', async () => {
  const { tap, press, hears } = play([albumOf('Weather', 'Rain', 'Thunder'), albumOf('Forest', 'Rain', 'Birds')], true)
  await press('Music List')
  await press('Next Track')
  expect(hears()).toBe('Birds')
  await tap('Weather')
  expect(hears()).toBe('Rain')
  await press('Next Track')
  expect(hears()).toBe('Thunder')
})

test.each([
  ['Next Track', 'Rain'],
  ['Previous Track', 'Thunder'],
])('from a track that isn’t on the list “%s” leads to %s', async (key, hears) => {
  // No track has the id 99. Going forwards then starts at the first track, and going backwards at
  // the last.
  const player = play([albumOf('', 'Rain', 'Birds', 'Thunder')], false, 99)
  await player.press(key)
  expect(player.hears()).toBe(hears)
})

test.each([
  ['in an album', true, false],
  ['in a plain list', false, 'Rain'],
])('a tap on the playing track, %s', async (_, tapPauses, hears) => {
  const player = play([albumOf(tapPauses ? 'Weather' : '', 'Rain', 'Thunder')], tapPauses)
  await player.press('Music List')
  await player.tap('Rain')
  expect(player.hears()).toBe(hears)
})
