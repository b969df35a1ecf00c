/*
 * Runs the music, alarm and connection controls of the app against a simulated pillow and compares
 * what the app reports with what the pillow did. Before each test a new world opens at 21:00 on 8
 * March 2024, the app starts and connects, and `controls` and `pillow` are set to the two ends of
 * that link. Tests act on either end, let simulated time go by with `pass` or `soon`, and read the
 * pillow's state or the messages it received. Failures come from `world.faults`, set under the
 * name of a call or of the device.
 */
import { beforeEach, expect, test } from 'vitest'
import type { MusicPillow } from '../../../../sim/devices/monitors/musicPillow'
import type { World } from '../../../../sim/world'
import { connect, deviceOf, openApp } from '../../../../tests/nearby'
import { openWorld, pass, soon } from '../../../../tests/world'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../../../platform/time/units'
import type { Reading } from '../../../store/reading'
import type { Alarms, GettingUpSetting } from '../../capabilities/alarms'
import type { Controls } from '../../capabilities/controls'
import type { Monitor } from '../../capabilities/monitor'
import type { SleepAid } from '../../capabilities/sleepAid'

let world: World
let pillow: MusicPillow
/**
 * Parts that a device may lack are made definite here, so that tests can use them without checks.
 * The cast in `beforeEach` only asserts this; nothing verifies it at run time.
 */
let controls: Required<Pick<Controls, 'phoneMusic'>> &
  Controls & { monitor: Monitor; sleepAid: SleepAid; alarms: Alarms & { gettingUp: GettingUpSetting } }
const device = deviceOf('W672M')

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  await openApp(world)
  await connect(device)
  // A static import would run this module before the world is open and the app has started.
  const { controlsOf } = await import('../../capabilities/controlsOf')
  controls = controlsOf(device) as typeof controls
  pillow = world.devices.find(device.deviceName)
})

const sent = (operation: string) => pillow.sent.filter((message) => message.operation === operation)

test('a change of other settings neither starts nor stops the music', async () => {
  const { sleepAid } = controls
  await soon(sleepAid.set({ minutes: 15, music: true }))
  // The limit of 15 minutes ends the music, so the new volume meets a silent pillow and must not
  // start it again.
  await pass(15 * MS_PER_MINUTE)
  expect(await soon(sleepAid.set({ volume: 7 }))).toBe('done')
  expect(pillow.state.sound).toBe('nothing')
  // Now the music starts at the pillow, not in the app, and a change of `asleep` must leave it on.
  pillow.holdMusicKey()
  await pass(2000)
  await soon(sleepAid.set({ asleep: true }))
  expect([pillow.state.sound, sleepAid.state.music]).toEqual(['music', true])
})

test('a new volume doesn’t change the track that plays, also if the stored settings arrive last', async () => {
  const { sleepAid, ready } = controls
  pillow.holdMusicKey()
  // The pillow goes on to its next track.
  await pass(4 * MS_PER_MINUTE)
  const { track } = pillow.state
  // Only if the playing track differs from the stored `musicId` can the test tell which of the two
  // the app takes.
  expect(track).not.toBe(pillow.state.music.musicId)
  world.faults.set('w672mBleApi.getSleepAidOperation', { late: 500 })
  await soon(ready?.() as Promise<boolean>)
  expect(sleepAid.state).toMatchObject({ music: true, track })
  await soon(sleepAid.set({ volume: 7 }))
  expect(pillow.state).toMatchObject({ sound: 'music', track, volume: 7 })
})

test('each command contains all earlier settings, also those that no screen shows', async () => {
  // `sleepAid.set` isn't given these two, so they can reach a command only if the app has read
  // them from the pillow.
  Object.assign(pillow.state.music, { r: 9, brightness: 40 })
  const { sleepAid } = controls
  // The second change starts before the first is answered and must build on it: the last command
  // has to hold volume 7 and loop 0 together.
  await soon(Promise.all([sleepAid.set({ volume: 7 }), sleepAid.set({ repeatsAll: false })]))
  await soon(sleepAid.set({ minutes: 60 }))
  const all = { volume: 7, loop: 0, sleepAidStopDuration: 60, r: 9, brightness: 40 }
  expect(sent('sleepAidOperation').at(-1)?.record).toMatchObject(all)
})

test('no settings are sent before the pillow’s own ones could be read', async () => {
  world.faults.set('w672mBleApi.getSleepAidOperation', { refuse: -1 })
  expect(await soon(controls.sleepAid.set({ volume: 7 }))).toBe('failed')
  expect(sent('sleepAidOperation')).toEqual([])
  world.faults.clear()
  expect(await soon(controls.sleepAid.set({ volume: 7 }))).toBe('done')
})

test('music can be stopped at once, even if answers are lost', async () => {
  const { sleepAid } = controls
  await soon(sleepAid.set({ music: true }))
  world.faults.set(device.deviceName, { lost: true })
  await soon(sleepAid.set({ volume: 7 }), 20_000)
  // Not awaited, since no answer will come. The command itself has to reach the pillow within 100
  // ms.
  sleepAid.set({ music: false })
  await pass(100)
  expect(pillow.state.sound).toBe('nothing')
})

test('music and alarms don’t interrupt the recording or the live data', async () => {
  const { monitor, sleepAid, alarms, link } = controls
  pillow.move('awake')
  const { collectingSince } = pillow.state.sides[0]
  // The returned function is called at once, so live data is requested and given up again before
  // the music starts.
  monitor.followLive(0, () => {})()
  await soon(sleepAid.set({ music: true, asleep: true }))
  await soon(alarms.save(alarms.newAlarm()))
  pillow.move('asleep')
  await pass(1000)
  expect([pillow.state.sound, sleepAid.state.music]).toEqual(['nothing', false])
  const heard: Reading[] = []
  monitor.followLive(0, (reading) => heard.push(reading))
  await pass(12_000)
  // This also fails if no reading came, because `undefined` is not below 200.
  expect(heard.at(-1)?.heartRate).toBeLessThan(200)
  expect(pillow.state.sides[0].collectingSince).toBe(collectingSince)
  expect([link.state, sent('login').length]).toEqual(['connected', 1])
})

test('a pillow stops music from a phone, even if its limit was never set', async () => {
  const { phoneMusic } = controls
  expect(await soon(phoneMusic.load())).toEqual({ minutes: 45, asleep: false })
  expect(pillow.state.speakerStop).toEqual({ operation: 0, duration: 45 })
  // The page with the player does this, too.
  await soon(controls.ready?.() as Promise<boolean>)
  pillow.playPhone()
  await pass(500)
  expect(controls.sleepAid.music?.endsPhone).toBe(true)
  await pass(45 * MS_PER_MINUTE)
  expect(pillow.state.sound).toBe('nothing')

  // With a duration of 0, `load` has to write a limit again. The single refusal makes it return
  // undefined, while `current` keeps the 45 minutes from before.
  pillow.state.speakerStop.duration = 0
  world.faults.set('w672mBleApi.smartStopPlay', { refuse: -1 }, 1)
  expect(await soon(phoneMusic.load())).toBeUndefined()
  expect(phoneMusic.current?.minutes).toBe(45)
  expect(await soon(phoneMusic.save({ minutes: 15, asleep: true }))).toBe('done')
  expect(pillow.state.speakerStop).toEqual({ operation: 1, duration: 15 })
})

test('a new alarm takes the first free slot, and there are five', async () => {
  const { alarms } = controls
  // A pillow without alarms may send no list.
  world.faults.set('w672mBleApi.getAlarmConfig', { lacks: 'data' }, 1)
  for (let count = 0; count < 4; count++) await soon(alarms.save(alarms.newAlarm()))
  const [, , third] = (await soon(alarms.load())) ?? []
  // Slots 0 to 3 are taken, and removing the third alarm frees slot 2. The next one, recognizable
  // by hour 5, must go there and not to slot 4.
  await soon(alarms.remove(third))
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 5 }))
  expect(pillow.state.records.map(({ id, hour }) => [id, hour])).toEqual([
    [0, 8],
    [1, 8],
    [2, 5],
    [3, 8],
  ])
  await soon(alarms.save(alarms.newAlarm()))
  expect(await soon(alarms.save(alarms.newAlarm()))).toBe('failed')
  world.faults.set('w672mBleApi.getAlarmConfig', { refuse: -1 })
  // An unreadable list is not an empty one: `load` gives undefined, and a save is 'unconfirmed'
  // instead of 'failed' as with a full pillow.
  expect([await soon(alarms.load()), await soon(alarms.save(alarms.newAlarm()))]).toEqual([undefined, 'unconfirmed'])
})

test('an alarm that rings once has the time when it was set, also if the pillow doesn’t add it', async () => {
  const { alarms } = controls
  world.dialect.terse = true
  const since = Math.floor(Date.now() / 1000)
  await soon(alarms.save({ ...alarms.newAlarm(), days: 0 }))
  expect(await soon(alarms.load())).toMatchObject([{ days: 0, since }])
})

test('an alarm that is switched off stays in the list, even if its record is incomplete', async () => {
  const { alarms } = controls
  await soon(alarms.save(alarms.newAlarm()))
  delete (pillow.state.records[0] as { invalid?: number }).invalid
  const [alarm] = (await soon(alarms.load())) ?? []
  pillow.radio.drop()
  expect(await soon(alarms.save({ ...alarm, on: false }))).toBe('done')
  expect(await soon(alarms.load())).toMatchObject([{ on: false, hour: 8 }])
})

test.each([
  [{ on: true, action: 'silence' }, 'nothing', 'nothing'],
  [{ on: true, action: 'snooze' }, 'nothing', 'alarm'],
  [{ on: false, action: 'silence' }, 'alarm', 'alarm'],
] as const)('getting up with %o: first %s, some minutes later %s', async (choice, first, later) => {
  const { alarms } = controls
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 6 }))
  expect(await soon(alarms.gettingUp.save(choice))).toBe('done')
  pillow.move('asleep')
  pillow.carry(false)
  // Nine hours after 21:00 it is 06:00, the hour of the alarm. The pillow has been carried out of
  // reach, so it rings and reacts without the app.
  await pass(9 * MS_PER_HOUR)
  expect(pillow.state.sound).toBe('alarm')
  pillow.move('away')
  expect(pillow.state.sound).toBe(first)
  await pass(6 * MS_PER_MINUTE)
  expect(pillow.state.sound).toBe(later)
})

test('the phone remembers that getting up was explained until the pillow is removed', async () => {
  const { gettingUp } = controls.alarms
  expect(gettingUp.explained).toBe(false)
  gettingUp.explained = true
  expect(localStorage.getItem('20490/leftPillowTips')).toBe('true')
  const { letGoOf } = await import('../../capabilities/controlsOf')
  letGoOf(device)
  expect(gettingUp.explained).toBe(false)
})

test('a pillow that comes into reach after the search isn’t connected', async () => {
  pillow.carry(false)
  await pass(100)
  const attempt = controls.link.connect()
  expect(await soon(attempt, 10_600)).toBe(false)
  // The attempt has already ended with false, so finding the pillow now must not complete it.
  pillow.carry(true)
  await pass(5000)
  expect(pillow.radio.linked).toBe(false)
})

test('a connection to another pillow of the same kind doesn’t count for this one', async () => {
  const other = world.devices.add('W672M')
  const { controlsOf } = await import('../../capabilities/controlsOf')
  const { deviceId, deviceName, deviceType, deviceMac } = other.state
  const otherOne = controlsOf({ deviceId, deviceName, deviceType, macAddr: deviceMac }) as typeof controls
  expect(await soon(otherOne.link.connect())).toBe(true)
  // Connecting one pillow ends the link to the other, in both directions: the change below brings
  // this one back and leaves `other` unlinked.
  expect(controls.link.state).toBe('offline')
  expect(await soon(controls.sleepAid.set({ music: true }), 15_000)).toBe('done')
  expect([pillow.state.sound, other.radio.linked]).toEqual(['music', false])
})
