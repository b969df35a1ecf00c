/*
 * Tests the phone's sleep music, from the play request and the timer that ends it to downloads,
 * albums and stop rules, against a simulated phone and server on a fake clock. Before each test a
 * new world gets two tracks on the phone and a signed-in user. The tests move the clock with
 * `pass` or `answered` and mostly compare the phone's player with the page's own record in `root`,
 * since the two can drift apart when messages are lost.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { World } from '../../../sim/world'
import { openWorld, passHours, signIn } from '../../../tests/world'
import { loadTexts } from '../../i18n'
import { followPhone } from '../../store/followPhone'
import type { useRoot } from '../../store/root'
import { roleEntry, storeScene } from '../scene/roles'
import { getSleepAidInfo } from '../scene/scene'
import { reportSleep } from './asleep'
import { assistTimerManager } from './assistTimer'
import { download } from './download'
import { changeAlbum, loadMusicInfo, playPhoneMusic, stopPhoneMusic } from './player'
import { changeStopRule } from './stopRule'
import { albumTracks, currentMusic, nextMusic } from './tracks'

const PLAYING = 0
const PAUSED = 1

let world: World
let root: ReturnType<typeof useRoot>

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds)

/**
 * `work` has already begun when it is passed in. Its answer may depend on the fake clock, so time
 * has to move before the promise is awaited, or the test could hang.
 */
async function answered<T>(work: Promise<T>, seconds = 0.1): Promise<T> {
  await pass(seconds)
  return work
}

const asked = (topic: string) => world.phone.frames.filter(({ message }) => message.topic === `request/${topic}`).length

const play = (place = 0) => answered(playPhoneMusic(albumTracks()[place]))

beforeEach(async () => {
  await loadTexts('en-us')
  world = openWorld()
  // Tracks 1 and 2 are on the phone before the music is loaded, so `downloaded` begins as [1, 2].
  world.phone.memory.files[1] = ['/music/1', '/music/2']
  root = await signIn(world)
  followPhone()
  await answered(loadMusicInfo(), 1)
})

// With the smart stop the music ends after 45 minutes and not after the 30 of `sleepAidTime`.
// Without it the chosen time counts.
test.each([
  { sleepFlag: true, sleepAidTime: 30, minutes: 45 },
  { sleepFlag: false, sleepAidTime: 15, minutes: 15 },
])('music ends after $minutes minutes, also on phones without a timer', async ({ minutes, ...sleepConfig }) => {
  world.faults.set('assist/startTiming', { refuse: -3 })
  root.sleepConfig = sleepConfig
  await play()
  await pass(600)
  await play(1)
  await pass(60 * minutes - 1)
  expect(world.phone.player).toMatchObject({ state: PLAYING })
  // Counted from the second track, which restarted the timer. The page looks every 10 seconds and
  // stops only past the end. With 45 minutes, a look at 2700 seconds may still be on time and the
  // next one at 2710 stops the music; the clock now stands at about 2711.
  await pass(12)
  expect(world.phone.player).toMatchObject({ state: PAUSED })
  expect(root.musicInfo.playing).toBe(false)
})

test('the phone ends the music itself if the page can’t', async () => {
  await play()
  // Without an answer to the page's own pause, the timer that the phone got through
  // `assist/startTiming` has to end the music.
  world.faults.set('audioPlay/pause', { silent: true })
  await pass(60 * 45)
  expect(world.phone.player.state).toBe(PAUSED)
})

// `main` is the monitor of the scene, the same as `kind` unless the row names another. In the last
// row kind 46 reports while 38 is the main one, so `reportSleep` ignores it.
test.each([
  { monitor: 'a mattress', kind: 38, smart: true, ends: 'ends' },
  { monitor: 'a mattress', kind: 38, smart: false, ends: 'plays on' },
  { monitor: 'the pad under the sheet', kind: 47, smart: false, ends: 'plays on' },
  { monitor: 'a pillow', kind: 46, smart: false, ends: 'ends' },
  { monitor: 'a clip-on monitor', kind: 10, smart: false, ends: 'ends' },
  { monitor: 'the partner’s pillow', kind: 46, main: 38, smart: true, ends: 'plays on' },
])('once $monitor detects sleep the music $ends, smart stop: $smart', async ({ kind, main = kind, smart, ends }) => {
  const monitor = { deviceId: '1', deviceType: main }
  root.deviceList = [{ ...monitor, deviceName: '' }]
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(monitor, 'monitor')] } })
  root.sleepConfig.sleepFlag = smart
  await play()
  reportSleep(kind)
  await pass(1)
  expect(world.phone.player.state).toBe(ends === 'ends' ? PAUSED : PLAYING)
  expect(root.musicInfo.playing).toBe(ends !== 'ends')
})

test('a failed pause is tried once more, unless new music has started', async () => {
  world.faults.set('audioPlay/pause', { refuse: -3 })
  await play()
  expect(await answered(assistTimerManager.stop())).toMatchObject({ ok: false })
  expect(root.musicInfo.playing).toBe(true)
  await pass(60)
  // The refused pause and one retry ten seconds later. The retry calls `pause` and not `stop`, so
  // it plans no further one.
  expect(asked('audioPlay/pause')).toBe(2)
  await answered(assistTimerManager.stop())
  await play(1)
  await pass(60)
  expect(asked('audioPlay/pause')).toBe(3)
})

test('music can also be paused on a phone that sends no notices', async () => {
  world.phone.notify = () => {}
  await play(1)
  expect(root.musicInfo).toMatchObject({ playing: true, musicId: 2 })
  await answered(assistTimerManager.stop())
  expect(root.musicInfo.playing).toBe(false)
})

test('music that is paused before the phone has answered doesn’t start', async () => {
  world.faults.set('audioPlay/play', { late: 5000 })
  const answer = play()
  await pass(1)
  expect(root.musicInfo.playing).toBe(true)
  assistTimerManager.stop()
  // The answer to the play request takes five seconds, so it arrives after the pause and must not
  // set the music going again.
  await pass(10)
  await answer
  expect(world.phone.player.state).toBe(PAUSED)
  expect(root.musicInfo.playing).toBe(false)
})

/** The user presses the headset after some time, and comes back half an hour later. */
async function pressWhileLocked(hours: number, loses: boolean) {
  world.phone.lock(loses)
  await passHours(hours)
  // A press toggles the player. After 2 hours the music has long ended at 45 minutes, so it begins
  // again; after 0.1 hours, which is 6 minutes, it is paused.
  world.phone.player.pressHeadset()
  await passHours(0.5)
  world.phone.foreground()
  await pass(1)
}

const locked = test.each([
  { loses: true, messages: 'lost' },
  { loses: false, messages: 'kept' },
])

locked('music ends on a phone that was locked before it answered, messages $messages', async ({ loses }) => {
  playPhoneMusic(albumTracks()[0])
  world.phone.lock(loses)
  await passHours(1)
  expect(world.phone.player.state).toBe(PAUSED)
  world.phone.foreground()
  await pass(1)
  expect(root.musicInfo.playing).toBe(false)
})

// An hour is 900 seconds past the end at 45 minutes, far more than `LATE`. The page still stops
// the music, because the phone has refused the timer and can't have ended it.
test('on a locked phone without a timer, music ends at the return', async () => {
  world.faults.set('assist/startTiming', { refuse: -3 })
  await play()
  world.phone.lock()
  await passHours(1)
  world.phone.foreground()
  await pass(1)
  expect([world.phone.player.state, root.musicInfo.playing]).toEqual([PAUSED, false])
})

locked('music begun with the headset after the end plays on at the return, messages $messages', async ({ loses }) => {
  await play()
  await pressWhileLocked(2, loses)
  expect([world.phone.player.state, root.musicInfo.playing]).toEqual([PLAYING, true])
})

// The failed pause leaves a retry waiting, which stands still with the locked page. At the return
// its moment is over, so it must not hit the music begun with the headset.
test('music that the user couldn’t pause isn’t paused hours later', async () => {
  await play()
  world.faults.set('audioPlay/pause', { refuse: -3 }, 1)
  await answered(assistTimerManager.stop())
  await pressWhileLocked(2, false)
  expect(world.phone.player.state).toBe(PLAYING)
})

locked('after the return the page knows of a pause by the headset, messages $messages', async ({ loses }) => {
  await play()
  // 6 minutes plus half an hour make 36, so the 45-minute timer isn't due yet at the return and
  // can't be what corrects `playing`.
  await pressWhileLocked(0.1, loses)
  expect([world.phone.player.state, root.musicInfo.playing]).toEqual([PAUSED, false])
})

test('the phone’s music ends when a device starts to play', async () => {
  await play()
  // Makes the page's record differ from the phone: the pause has to be requested even if the page
  // believes that nothing plays.
  root.musicInfo.playing = false
  await answered(stopPhoneMusic())
  expect(world.phone.player.state).toBe(PAUSED)
})

test('the next track is the next one on the phone, and the first after the last', async () => {
  expect([currentMusic()?.seqid, nextMusic()?.seqid]).toEqual([1, 2])
  await play(1)
  expect([currentMusic()?.seqid, nextMusic()?.seqid]).toEqual([2, 1])
})

test('a phone with a single track can fetch the next one', () => {
  root.musicInfo.downloaded = [1]
  expect([currentMusic()?.seqid, nextMusic()?.seqid]).toEqual([1, 2])
})

test('a track can play once its download is complete', async () => {
  const track = albumTracks()[2]
  // The second call gets the promise of the first from `running`, so the phone is asked once.
  const answers = Promise.all([download(track), download(track)])
  await pass(1)
  expect(root.musicInfo.progress[3]).toBeGreaterThan(0)
  expect(await answered(answers, 5)).toMatchObject([{ ok: true }, { ok: true }])
  expect(asked('file/download')).toBe(1)
  expect(root.musicInfo).toMatchObject({ downloaded: [1, 2, 3], progress: {} })
  expect(world.phone.player.list?.data).toHaveLength(3)
  expect(await play(2)).toMatchObject({ ok: true })
})

test('a slow download is awaited', async () => {
  const track = albumTracks()[2]
  // 300 seconds are well over the 60 of `SILENCE`, but that limit only begins at a return to the
  // foreground.
  world.faults.set('file/download', { late: 300_000 })
  expect(await answered(download(track), 310)).toMatchObject({ ok: true })
  expect(root.musicInfo.downloaded).toEqual([1, 2, 3])
})

test('a broken download leaves nothing behind and can be tried again', async () => {
  const answer = download(albumTracks()[2])
  await pass(1)
  world.phone.change({ network: 0 })
  expect(await answered(answer, 5)).toMatchObject({ ok: false, message: 'No Network Connection' })
  expect(root.musicInfo).toMatchObject({ downloaded: [1, 2], progress: {} })
  world.phone.change({ network: 2 })
  expect(await answered(download(albumTracks()[2]), 5)).toMatchObject({ ok: true })
})

locked('a download ends on a locked phone, and its button works again, messages $messages', async ({ loses }) => {
  const track = albumTracks()[2]
  const answer = download(track)
  await pass(1)
  world.phone.lock(loses)
  await passHours(3)
  world.phone.foreground()
  expect(await answered(answer)).toMatchObject({ ok: true })
  // If the answer was lost, the return checks the files and ends the wait. Either way track 3 must
  // be in `downloaded` once, not twice.
  expect(root.musicInfo).toMatchObject({ downloaded: [1, 2, 3], progress: {} })
  expect(await play(2)).toMatchObject({ ok: true })
})

test('a download that broke off on a locked phone can be tried again', async () => {
  const track = albumTracks()[2]
  const answer = download(track)
  await pass(1)
  world.phone.lock(true)
  world.phone.change({ network: 0 })
  await passHours(3)
  world.phone.change({ network: 2 })
  world.phone.foreground()
  // The 60 seconds of `SILENCE` begin at the return. After 61 the download counts as broken off
  // and makes room for a new one.
  expect(await answered(answer, 61)).toMatchObject({ ok: false, message: 'No Network Connection' })
  expect(await answered(download(track), 5)).toMatchObject({ ok: true })
})

test.each([
  { place: 'the maker', host: 'api.velorenta.example', knows: true },
  { place: 'another server of the maker', host: 'music.velorenta-cn.example', knows: true },
  { place: 'another company', host: 'velorenta.example.music.example', knows: false },
  { place: 'a host with a similar ending', host: 'notvelorenta.example', knows: false },
])('a download from $place carries the login: $knows', async ({ host, knows }) => {
  const track = { ...albumTracks()[2], filePath: `https://${host}/files/1000/3.mp3` }
  expect(await answered(download(track), 5)).toMatchObject({ ok: true })
  const sent = world.phone.frames.find(({ message }) => message.topic === 'request/file/download')
  const login = { Cookie: expect.stringContaining('sid='), 'S-userId': expect.anything() }
  expect(sent?.message.data).toMatchObject({ header: knows ? login : {} })
  // `toMatchObject` accepts any header object where `{}` is expected, so this line proves that it
  // is really empty.
  if (!knows) expect(sent?.message.data).toHaveProperty('header', {})
})

test('a new stop rule also applies to music that is playing, and is sent to the server', async () => {
  await play()
  changeStopRule({ sleepFlag: false, sleepAidTime: 15 })
  await pass(60 * 15 + 12)
  expect(world.phone.player.state).toBe(PAUSED)
  // Overwrites the local rule, so that the values read back have to come from the server.
  root.sleepConfig = { sleepFlag: true, sleepAidTime: 60 }
  await answered(getSleepAidInfo(), 1)
  expect(root.sleepConfig).toEqual({ sleepFlag: false, sleepAidTime: 15 })
})

test('a change of the album plays its first downloaded track, or stops the music', async () => {
  const [, other] = root.albumList
  await play()
  await answered(changeAlbum(other))
  expect(world.phone.player.state).toBe(PAUSED)
  expect(currentMusic()).toEqual(other.localMusic[0])
  await answered(download(other.localMusic[1]), 5)
  await answered(changeAlbum(root.albumList[0]))
  await answered(changeAlbum(other))
  // The first track of this album isn't on the phone, so its second one plays.
  expect(world.phone.player).toMatchObject({ state: PLAYING, id: other.localMusic[1].seqid })
  expect(world.phone.player.list?.data).toHaveLength(1)
})

test('the music can be loaded as one list, and as albums again', async () => {
  await answered(loadMusicInfo(false), 1)
  expect(root.albumList).toMatchObject([{ albumName: '' }])
  expect(root.musicInfo.downloaded).toEqual([1, 2])
  await answered(loadMusicInfo(), 1)
  expect(root.albumList.length).toBeGreaterThan(1)
  world.faults.set('/pro/config/music', { refuse: 1 })
  await answered(loadMusicInfo(false), 1)
  expect(root.albumList).toMatchObject([{ albumName: '' }])
})

test('if the phone is full, the message doesn’t blame the network', async () => {
  // -3 means that the phone couldn't store the file. `load` passes that answer on unchanged, while
  // other failures get the text about the network.
  world.faults.set('file/download', { refuse: -3 })
  expect(await answered(download(albumTracks()[2]))).toMatchObject({ ok: false, message: 'Failed' })
})
