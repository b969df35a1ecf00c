/*
 * Runs the real controls against simulated clocks and checks both what screens show and what the
 * lamp does. `connect` binds a clock, loads its controls and waits until they are ready; a test
 * then changes settings through the controls, or edits `lamp.state` and calls `lamp.changed()` to
 * play another phone. Faults set in the world delay, refuse or replace answers. The tests share
 * `world`, which is made anew for each of them, and its time only matters in simulated steps, so
 * the order of `pass` and `soon` is part of each scenario.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { ClockLamp } from '../../../../sim/devices/lamps/clockLamp'
import type { Kind } from '../../../../sim/models'
import type { World } from '../../../../sim/world'
import { deviceOf, openApp } from '../../../../tests/nearby'
import { openWorld, pass, soon } from '../../../../tests/world'
import type { Alarms } from '../../capabilities/alarms'
import type { Aroma, AromaTimers } from '../../capabilities/aroma'
import type { Controls } from '../../capabilities/controls'
import type { Light } from '../../capabilities/light'
import type { SleepAid } from '../../capabilities/sleepAid'

let world: World
const ANNA = 1001

/**
 * This claims every feature for each kind, but the tests touch the scent only on a VEY_RVB_7.
 */
type Clock = Required<Pick<Controls, 'clock' | 'speaker'>> &
  Controls & { light: Light; sleepAid: SleepAid; alarms: Alarms; aroma: Aroma; aromaTimers: AromaTimers }

/** Connects a clock of this kind, and waits for its state. */
async function connect(kind: Kind) {
  const device = deviceOf(kind)
  const { devices } = world.server
  // A test may connect twice, and the second time the binding is still there.
  if (!devices.bindings(device.deviceId).length) devices.bind(ANNA, { ...device, deviceVersion: '1.05' })
  // Imported here and not at the top, so that the modules are the fresh ones of this test.
  const { controlsOf, loadFamilies, letGoOf } = await import('../../capabilities/controlsOf')
  await loadFamilies([device])
  const controls = controlsOf(device) as Clock
  await soon(controls.ready?.() as Promise<boolean>, 10_000)
  return { controls, lamp: world.devices.find<ClockLamp>(device.deviceName), letGo: () => letGoOf(device) }
}

beforeEach(async () => {
  // Modules keep state between calls, such as open links. This must come before the app is opened,
  // or a test would inherit the state of the one before.
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  await openApp(world, ANNA)
})

const clocks: Kind[] = ['TD650W', 'TD640B', 'VEY_RVB_7']

test.each(clocks)('a %s gets all changes of one second, and a stop at once', async (kind) => {
  const { controls, lamp } = await connect(kind)
  const { sleepAid } = controls
  await soon(sleepAid.begin())
  // The delayed answer leaves the other changes waiting while a command is under way.
  world.faults.set(`${lamp.state.deviceName}.asistSleepOperation`, { late: 2000 }, 1)
  // Each change touches another field, so a command built from outdated settings would undo one of
  // the others.
  const changes = [{ warmth: 20 }, { brightness: 70 }, { volume: 3 }, { minutes: 60 }].map((change) =>
    sleepAid.set(change),
  )
  expect(await soon(Promise.all(changes), 4000)).toEqual(changes.map(() => 'done'))
  expect(lamp.state).toMatchObject({ evening: { brightness: 70, colour: { g: 100 } }, volume: 3, aidLasts: 60 })

  world.faults.set(`${lamp.state.deviceName}.asistSleepOperation`, { late: 2000 }, 1)
  // Not awaited: the stop has to overtake this command, whose answer is late.
  sleepAid.set({ volume: 5 })
  sleepAid.set({ music: false, light: false })
  // Half a second is less than the delay of two, so the lamp can only be off by now if the stop
  // didn't wait.
  await pass(500)
  expect([lamp.state.shines, lamp.state.plays]).toEqual(['off', false])
  // By now the late answer has arrived too. It must not bring back light or music, while the
  // volume of 5 is kept.
  await pass(5000)
  expect(sleepAid.state).toMatchObject({ light: false, music: false, volume: 5 })
  expect(lamp.state.plays).toBe(false)
  // A new brightness brings back the light alone; the music stays off.
  await soon(sleepAid.set({ brightness: 60 }))
  expect([lamp.state.shines, lamp.state.plays]).toEqual(['sleepAid', false])
})

test.each(clocks)('the next track on a %s keeps the volume that another phone has set', async (kind) => {
  const { controls, lamp } = await connect(kind)
  const { sleepAid } = controls
  await soon(sleepAid.begin())
  // The report lacks the volume, so the app has to ask for it. If it didn't, the next command
  // would send its old volume and undo the 2.
  lamp.state.evening.volume = 2
  lamp.changed()
  await pass(1000)
  await soon(sleepAid.set({ track: 31_096 }))
  expect([sleepAid.state.volume, lamp.state.volume]).toEqual([2, 2])
})

test.each(clocks)(
  'the sleep aid of a %s starts as another phone has set it, and never with an alarm’s sound',
  async (kind) => {
    const { controls, lamp } = await connect(kind)
    const { sleepAid, alarms } = controls
    // One higher than the clock's track, so that it differs from what the app read when it
    // connected.
    const track = lamp.state.evening.track + 1
    Object.assign(lamp.state.evening, { volume: 3, track })
    lamp.state.aidLasts = 15
    lamp.changed()
    await pass(1000)
    await soon(alarms.save({ ...alarms.newAlarm(), hour: 22 }))
    // The world starts at 21:00, so 61 minutes lead just past the alarm at 22:00.
    await pass(61 * 60_000)
    expect(lamp.state).toMatchObject({ shines: 'alarm', plays: true })
    // The key ends the alarm. Its sound may still be named in the clock's reports, and must not be
    // taken for the track of the sleep aid.
    lamp.pressKey()
    await pass(1000)
    await soon(sleepAid.begin())
    expect(lamp.state).toMatchObject({ plays: true, track, volume: 3, aidLasts: 15 })
  },
)

test.each(clocks)(
  'a new volume for the sleep aid of a %s doesn’t end an alarm, and counts from its next start',
  async (kind) => {
    const { controls, lamp } = await connect(kind)
    const { sleepAid, alarms } = controls
    await soon(alarms.save({ ...alarms.newAlarm(), hour: 22 }))
    await pass(61 * 60_000)
    // The command can't go out without ending the alarm, so the volume is held back for the next
    // start and the change still counts as done.
    expect(await soon(sleepAid.set({ volume: 3 }))).toBe('done')
    expect(lamp.state).toMatchObject({ shines: 'alarm', plays: true })
    lamp.pressKey()
    await pass(1000)
    // The screen already shows the volume that is held back, though the clock gets it only with
    // the start below.
    expect(sleepAid.state.volume).toBe(3)
    await soon(sleepAid.begin())
    expect(lamp.state).toMatchObject({ shines: 'sleepAid', plays: true, volume: 3 })
    await soon(sleepAid.set({ light: false, music: false }))
    // An idle clock stores it at once, for its own key.
    await soon(sleepAid.set({ volume: 5 }))
    expect([sleepAid.state.volume, lamp.state.evening.volume]).toEqual([5, 5])
  },
)

test.each(clocks)('a new volume for the sleep aid of a %s leaves the light on that is just going on', async (kind) => {
  const { controls, lamp } = await connect(kind)
  // Not awaited, so the volume is changed before the clock has confirmed the light.
  controls.light.set({ lit: true })
  await soon(controls.sleepAid.set({ volume: 3 }))
  expect(lamp.state.shines).toBe('light')
})

test.each(clocks)('the light of a %s also goes on if the sleep aid can’t be ended first', async (kind) => {
  const { controls, lamp } = await connect(kind)
  await soon(controls.sleepAid.begin())
  // The refused command is the one that would end the sleep aid. The light must go on regardless,
  // and the sound must be gone afterwards.
  world.faults.set(`${lamp.state.deviceName}.asistSleepOperation`, { refuse: -1 }, 1)
  expect(await soon(controls.light.set({ lit: true }))).toBe('done')
  expect([lamp.state.shines, lamp.state.plays]).toEqual(['light', false])
})

test.each(clocks)('a %s that its key has switched on gets no command to do so', async (kind) => {
  const { controls, lamp } = await connect(kind)
  const { light, sleepAid } = controls
  lamp.pressKey()
  await pass(1000)
  const { length } = lamp.sent
  // What the key switches on differs between the kinds, so the test asks for the same thing again.
  const switchedOn = lamp.helpsSleep ? sleepAid.begin() : light.set({ lit: true })
  expect(await soon(switchedOn)).toBe('done')
  // The pattern covers both spellings found in the names of operations. Requests that only read
  // are allowed.
  expect(lamp.sent.slice(length).filter(({ operation }) => /Oper(ation|taion)/.test(operation))).toEqual([])
})

test.each(clocks)('for three seconds after a change no report moves the slider of a %s', async (kind) => {
  const { controls, lamp } = await connect(kind)
  const { light } = controls
  await soon(light.set({ lit: true, brightness: 40 }), 1000)
  lamp.state.brightness = 70
  lamp.changed()
  // One second after the change the reported 70 is still ignored. Two seconds later the hold of
  // 3000 milliseconds is over, and a refresh brings the 70 to the screen.
  await pass(1000)
  expect(light.state.brightness).toBe(40)
  await pass(2000)
  expect(light.state.brightness).toBe(70)
})

test.each(clocks)('a new alarm on a %s doesn’t overwrite one that another phone has added', async (kind) => {
  const { controls, lamp } = await connect(kind)
  const { alarms } = controls
  const ownOnes = async () => ((await soon(alarms.load())) ?? []).filter(({ builtIn }) => !builtIn)
  // The app has now seen a list without the alarm that follows, as if another phone had added that
  // one later.
  await soon(alarms.load())
  // The clock can't tell that this comes from the same phone.
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 5 }))
  const alarm = { ...alarms.newAlarm(), hour: 6 }
  await soon(alarms.save(alarm))
  // The same object is saved again, so hour 6 becomes 7 under the same number: the hours are 5 and
  // 7, not 5, 6 and 7.
  await soon(alarms.save(Object.assign(alarm, { hour: 7 })))
  expect((await ownOnes()).map(({ hour }) => hour)).toEqual([5, 7])
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 8 }))
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 9 }))
  // The user's four numbers are taken by now. With the built-in alarm the clock holds five.
  expect(await soon(alarms.save({ ...alarms.newAlarm(), hour: 10 }))).toBe('failed')
  expect((await ownOnes()).map(({ hour }) => hour)).toEqual([5, 7, 8, 9])
  expect(lamp.state.alarms).toHaveLength(5)
})

test.each(clocks)('if a %s reports no brightness and no track, the last ones stay', async (kind) => {
  const { controls } = await connect(kind)
  const { light, sleepAid } = controls
  await soon(light.set({ preset: 3, brightness: 40 }))
  await soon(sleepAid.set({ music: true, track: 31_096 }))
  await soon(sleepAid.set({ music: false }))
  await soon(light.set({ lit: false }))
  // Longer than the three seconds in which reports can't change the brightness, so the values have
  // to survive real reports.
  await pass(5000)
  expect([light.state.brightness, light.state.preset, sleepAid.state.track]).toEqual([40, 3, 31_096])
})

/** The request that reads the alarms before a new one gets its number. */
const lists: [Kind, string][] = [
  ['TD650W', '/pro/td650/clock/config/get'],
  ['TD640B', 'td640bBleApi.getClockConfig'],
  ['VEY_RVB_7', 'rv22607BleApi.getClockConfig'],
]
test.each(lists)('no alarm is added to a %s if the others can’t be read', async (kind, list) => {
  const { controls, lamp } = await connect(kind)
  const { alarms } = controls
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 5 }))
  // A copy, because the simulated lamp may change its own list in place.
  const before = structuredClone(lamp.state.alarms)
  world.faults.set(list, { refuse: 1 }, 1)
  // Not known to have failed at the clock, but nothing was sent: the list is the same as before.
  expect(await soon(alarms.save({ ...alarms.newAlarm(), hour: 6 }))).toBe('unconfirmed')
  expect(lamp.state.alarms).toEqual(before)
})

test.each(clocks)('if a %s doesn’t tell its state, a change keeps the last settings', async (kind) => {
  const { deviceId } = deviceOf(kind)
  const name = { TD650W: 'td650w', TD640B: 'td640b', VEY_RVB_7: 'rv22607' }[kind as string]
  const key = `${deviceId}/${name}LastInfo`
  const last = { BRI: 40, lastColorId: 3, lightColorId: 3, sleepAidMusicID: 31_096, sleepAidVolume: 4 }
  // Stored before connecting, as the app can only learn these settings from the phone here.
  localStorage.setItem(key, JSON.stringify(last))
  // Both questions stay refused, so neither the state nor the settings of the sleep aid can be
  // read.
  for (const question of ['queryWorkMode', 'getAsistConfig']) {
    world.faults.set(`${deviceOf(kind).deviceName}.${question}`, { refuse: -1 })
  }
  const { controls, lamp } = await connect(kind)
  // Silences the lamp's reports, which would otherwise supply what the refused questions don't.
  lamp.changed = () => {}
  expect(await soon(controls.sleepAid.set({ music: true, volume: 7 }))).toBe('done')
  const stored = () => JSON.parse(localStorage.getItem(key) ?? '')
  // Only the volume has moved, from 4 to 7. Defaults in place of the other values would show up
  // here.
  expect(stored()).toMatchObject({ ...last, sleepAidVolume: 7 })
  expect(await soon(controls.light.set({ brightness: 60 }))).toBe('done')
  expect(stored()).toMatchObject({ ...last, sleepAidVolume: 7, BRI: 60 })
})

test('the phone forgets the settings of a clock that leaves the account', async () => {
  const { controls, letGo } = await connect('TD640B')
  controls.lastTab?.remember('tab-alarm')
  await soon(controls.light.set({ brightness: 40 }))
  // The second connection below uses the same modules and storage, so a remembered tab would still
  // be found if it weren't cleared.
  letGo()
  const { controls: again } = await connect('TD640B')
  expect(again.lastTab?.name).toBe('')
})

test('a change of one setting never restores an old PIN setting', async () => {
  const { controls, lamp } = await connect('TD650W')
  const { clock, speaker } = controls
  expect(speaker.state).toEqual({ on: true, asksPin: true })
  // The PIN setting changes without the app, which still has the old one from its first
  // connection.
  lamp.state.config.pinCodeFlag = 0
  world.devices.server.closeNode(lamp)
  await pass(10_000)
  expect(await soon(clock.set({ shows24: true }))).toBe('done')
  expect(lamp.state.config).toMatchObject({ timeMode: 1, pinCodeFlag: 0 })

  // This time the phone stays connected.
  Object.assign(lamp.state.config, { bleFlag: 0, pinCodeFlag: 1 })
  // Without a new connection nothing prompts the app to read the settings again, yet both flags
  // changed in the clock must survive.
  expect(await soon(clock.set({ followsNetwork: false }))).toBe('done')
  expect(lamp.state.config).toEqual({ timeMode: 1, syncTimeFlag: 0, bleFlag: 0, pinCodeFlag: 1 })

  world.devices.server.closeNode(lamp)
  world.faults.set('TD55W00000053.getSystemConfigInfo', { refuse: -1 })
  await pass(10_000)
  // With the current settings unreadable the change has to fail, and the screen keeps the last
  // known value.
  expect(await soon(clock.set({ shows24: false }))).toBe('failed')
  expect(clock.state?.shows24).toBe(true)
})

test('after a change of the PIN setting the clock restarts and reconnects', async () => {
  const { controls, lamp } = await connect('TD640B')
  expect(await soon(controls.speaker.set({ asksPin: false }))).toBe('done')
  await pass(1000)
  // The restart cuts the connection, although the change itself was reported as done.
  expect(controls.link.state).toBe('connecting')
  await pass(15_000)
  expect([controls.link.state, lamp.state.config.pinCodeFlag]).toEqual(['connected', 0])
})

test('an answer without a code means that the sleep aid was refused', async () => {
  const { controls } = await connect('VEY_RVB_7')
  // `clockOutcome` singles out only a code other than 0. For the sleep aid a missing code must
  // count as a refusal too.
  world.faults.set('rv22607BleApi.asistSleepOperation', { answer: {} }, 1)
  expect(await soon(controls.sleepAid.begin())).toBe('refused')
})

test('the sleep aid switches the last scent on again, once, and reports don’t cause commands', async () => {
  const { controls, lamp } = await connect('VEY_RVB_7')
  const { aroma, sleepAid } = controls
  const sent = () => lamp.sent.filter(({ operation }) => operation === 'fragranceOperation').length
  await soon(sleepAid.begin())
  // No scent has been chosen yet, so there is none to switch on again.
  expect(sent()).toBe(0)
  await soon(aroma.set({ rate: 'fast' }))
  expect(lamp.state.aroma).toBe(2)
  world.faults.set('rv22607BleApi.fragranceOperation', { refuse: -1 }, 1)
  expect(await soon(aroma.set({ rate: 'slow' }))).toBe('failed')
  await pass(4000)
  // The refused change to slow falls back to fast, and doesn't count as sent.
  expect([aroma.state, sent()]).toEqual([{ on: true, rate: 'fast' }, 1])

  await soon(sleepAid.set({ light: false, music: false }))
  // 3 is none of the lamp's numbers for a rate, so the scent reads as off.
  lamp.state.aroma = 3
  lamp.changed()
  await pass(5000)
  expect(aroma.state.on).toBe(false)
  await soon(sleepAid.begin())
  await pass(5000)
  // The start adds exactly one command, with the 2 for fast, and the reports that follow add none.
  expect([lamp.state.aroma, sent()]).toEqual([2, 2])
})

test('a new aroma timer gets a free number, and isn’t added if the others can’t be read', async () => {
  const { controls, lamp } = await connect('VEY_RVB_7')
  const { aromaTimers } = controls
  const timer = { on: true, hour: 21, minute: 0, lasts: 90 }
  lamp.state.aromaTimers = [{ aromaId: 1, startHour: 5, startMin: 0, duration: 30, isValid: 1, aromaFlag: 1 }]
  // A copy for each save, so that the second one below also counts as a new timer.
  expect(await soon(aromaTimers.save({ ...timer }))).toBe('done')
  expect(lamp.state.aromaTimers).toMatchObject([
    { aromaId: 1, startHour: 5 },
    { aromaId: 2, duration: 90 },
  ])
  world.faults.set('rv22607BleApi.getAromaTimeData', { refuse: -1 }, 1)
  // Unlike an alarm in the same situation, which gives `unconfirmed`, a timer fails here.
  expect(await soon(aromaTimers.save({ ...timer }))).toBe('failed')
  expect(lamp.state.aromaTimers).toHaveLength(2)
})
