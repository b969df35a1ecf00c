/*
 * Tests the settings, light, sleep aid and alarms of lamps against a simulated world. Each test
 * gets a new world and new modules, connects through `connect`, acts on the controls and compares
 * them with the simulated lamp, its twin. Connecting a second time stands for a restart of the
 * app, which shows what has really been kept. Faults make single messages fail.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { MusicLamp } from '../../../sim/devices/lamps/musicLamp'
import type { WifiLamp } from '../../../sim/devices/lamps/wifiLamp'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { deviceOf, openApp } from '../../../tests/nearby'
import { openWorld, pass, soon } from '../../../tests/world'
import { MS_PER_HOUR } from '../../platform/time/units'
import type { Alarms } from '../capabilities/alarms'
import type { Controls } from '../capabilities/controls'
import type { Hours, KeySetting, NightLight, NightLightSetting } from '../capabilities/lampSettings'
import type { Setting } from '../capabilities/setting'
import type { SleepAid } from '../capabilities/sleepAid'

const ANNA = 1001
let world: World

type Lamp = Controls & { nightLight: NightLightSetting; sleepAid: SleepAid }

/** Connects anew, as after a restart of the app. */
async function connect(kind: Kind) {
  const device = deviceOf(kind)
  const { devices } = world.server
  // A second call in the same test finds the device already bound and leaves the binding as it is.
  if (!devices.bindings(device.deviceId).length) devices.bind(ANNA, { ...device, deviceVersion: '1.05' })
  // Imported here and not at the top, so that it comes after `vi.resetModules()` and each test
  // begins with modules that hold nothing.
  const { controlsOf, loadFamilies, letGoOf } = await import('../capabilities/controlsOf')
  await loadFamilies([device])
  // Without this a second call would get the controls of the first, and nothing would have to be
  // loaded again.
  letGoOf(device)
  const controls = controlsOf(device) as Lamp
  // Not all controls have `ready`; for the others a connection has to do.
  await soon(controls.ready?.() ?? controls.link.connect(), 10_000)
  return controls
}

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  await openApp(world, ANNA)
})

const twin = <Twin extends WifiLamp | MusicLamp>(kind: Kind) => world.devices.find<Twin>(deviceOf(kind).deviceName)

/**
 * It passes midnight, and its times differ from the usual 23:00 to 6:00, so a default can't be
 * mistaken for a saved value.
 */
const NIGHT: NightLight = {
  on: true,
  start: { hour: 22, minute: 30 },
  end: { hour: 6, minute: 15 },
  brightness: 7,
  colour: { r: 255, g: 0, b: 9, w: 3 },
}
const HOURS: Hours = { on: true, start: { hour: 23, minute: 0 }, end: { hour: 8, minute: 0 } }
const night = ({ nightLight }: Lamp) => nightLight as Setting<unknown>

/**
 * `fault` names the message that is made to fail. The night light of the VEY2_B has two rows
 * because saving it involves both the server and the lamp, and either may refuse.
 */
const settings: [kind: Kind, of: (lamp: Lamp) => Setting<unknown> | undefined, wanted: unknown, fault: string][] = [
  ['QL461A', night, NIGHT, '/pro/scene/nightlight/tcp/update'],
  ['QL461A', ({ darkHours }) => darkHours, HOURS, '/pro/other/clockdormancy/replace'],
  ['QL461A', ({ centreKey }) => centreKey, [2], 'QL46A00000041.setCenterBtnConfig'],
  ['VEY2_B', night, NIGHT, '/pro/scene/nightlight/update'],
  ['VEY2_B', night, NIGHT, 'ql438bBleApi.lightConfig'],
  ['VEY2_B', ({ gestures }) => gestures?.wave, [1], 'ql438bBleApi.setGestureConfig'],
  ['VEY2_B', ({ gestures }) => gestures?.hover, [1], '/pro/config/device/setting/update'],
]

test.each(settings)('%s: a setting only changes if it could be saved (%s, %j, %s)', async (kind, of, wanted, name) => {
  const setting = of(await connect(kind)) as Setting<unknown>
  const before = await soon(setting.load())
  const refusal: Fault = { refuse: 1 }
  // The refusal counts once, so the first attempt to save fails and the second, with the same
  // value, gets through.
  world.faults.set(name, refusal, 1)
  // 'stored' would be a success too, so neither word may appear.
  expect(await soon(setting.save(wanted))).not.toMatch(/done|stored/)
  expect(setting.current).toEqual(before)
  expect(await soon(setting.save(wanted))).toBe('done')
  // The value is read through new controls, since the old ones could just repeat what they were
  // given.
  const again = of(await connect(kind)) as Setting<unknown>
  expect(await soon(again.load())).toMatchObject(wanted as object)
})

test.each<Kind>(['VEY2_B', 'QL461A'])('the preview of a night light doesn’t change the light of a %s', async (kind) => {
  const { light, nightLight } = await connect(kind)
  await soon(light?.set({ lit: true, brightness: 90 }) as Promise<unknown>)
  const chosen = light?.state
  await soon(nightLight.preview(NIGHT))
  expect(twin(kind).state.brightness).toBe(NIGHT.brightness)
  // Called with nothing, it ends the preview.
  await soon(nightLight.preview())
  await soon(light?.set({ lit: true }) as Promise<unknown>)
  expect(light?.state).toEqual(chosen)
  // After a restart too, the light's brightness must be the chosen 90 and not the 7 of the
  // preview.
  expect((await connect(kind)).light?.state).toMatchObject({ brightness: 90, colour: chosen?.colour })
})

// The lamp is told a length instead of an end. Where the end is earlier in the day than the start,
// a day is added: 23:30 to 23:10 is 1440 - 20 = 1420 minutes.
test.each([
  ['23:00', '06:00', 420],
  ['22:15', '23:45', 90],
  ['23:30', '23:10', 1420],
])('a night light from %s to %s lasts %i minutes for the music lamp', async (start, end, lasts) => {
  const timeOf = (text: string) => ({ hour: Number(text.slice(0, 2)), minute: Number(text.slice(3)) })
  const { nightLight } = await connect('VEY2_B')
  await soon(nightLight.save({ ...NIGHT, start: timeOf(start), end: timeOf(end) }))
  const { on, brightness, colour } = NIGHT
  expect(twin('VEY2_B').state.nightLight).toEqual({ ...timeOf(start), lasts, on, brightness, colour })
})

test.each<Kind>(['QL461E', 'VEY2_B'])('the night light of a new %s has default settings', async (kind) => {
  const { nightLight } = await connect(kind)
  const usual = (await soon(nightLight.load())) as NightLight
  expect(usual).toMatchObject({ on: false, start: { hour: 23 }, end: { hour: 6 } })
  expect(await soon(nightLight.save({ ...usual, on: true }))).toBe('done')
  // From 23:00 to 6:00 are 7 hours, so 420 minutes.
  expect(twin(kind).state.nightLight).toMatchObject({ on: true, hour: 23, lasts: 420 })
})

// With `lost` the lamp carries out the command and only its answer is missing, so a failed save
// may still have changed it. That's why the twin is compared with and not a fixed value.
test.each<Fault>([{ refuse: 1 }, { silent: true }, { lost: true }])(
  'the night light of a music lamp is shown as the lamp has it, also after a failure: %o',
  async (fault) => {
    const { nightLight } = await connect('VEY2_B')
    world.faults.set('ql438bBleApi.lightConfig', fault, 2)
    expect(await soon(nightLight.save(NIGHT), 20_000)).toBe('failed')
    const later = await connect('VEY2_B')
    const shown = await soon(later.nightLight.load(), 20_000)
    expect(shown?.on).toBe(Boolean(twin('VEY2_B').state.nightLight?.on))
  },
)

test('each lamp has its own dark hours', async () => {
  const bedroom = await connect('QL461A')
  await soon((bedroom.darkHours as Setting<Hours>).save(HOURS))
  const other = await connect('QL471A')
  // Still off, although the first lamp has saved its hours by now.
  expect(await soon((other.darkHours as Setting<Hours>).load())).toMatchObject({ on: false })
  expect(await soon((other.darkHours as Setting<Hours>).save(HOURS))).toBe('done')
  expect(await soon((other.darkHours as Setting<Hours>).load())).toEqual(HOURS)
})

test('if the key of a lamp was never set, nothing is chosen', async () => {
  const { centreKey } = await connect('QL461E')
  // A mode of -1 in the lamp's answer has to become an empty list, not a choice.
  world.faults.set('QL46E00000044.getCenterBtnConfig', { answer: { mode: -1 } }, 1)
  expect(await soon((centreKey as KeySetting).load())).toEqual([])
})

test('a new volume doesn’t change the chosen course of the relax light', async () => {
  const { relax } = await connect('QL471A')
  await soon(relax?.set({ exercise: 2 }) as Promise<unknown>)
  await soon(relax?.set({ volume: 6 }) as Promise<unknown>)
  // What the phone has stored is checked beside the state on the screen, because the course could
  // be lost in either.
  const stored = JSON.parse(localStorage.getItem(`${deviceOf('QL471A').deviceId}/ql471ALastInfo`) ?? '{}')
  expect([relax?.state, stored]).toMatchObject([
    { on: true, exercise: 2, volume: 6 },
    { blinkId: 2, relaxVolume: 6 },
  ])
})

test.each<Kind>(['QL461A', 'VEY2_B'])('a volume that is set while a %s plays nothing counts later', async (kind) => {
  const { sleepAid } = await connect(kind)
  await soon(sleepAid.begin())
  await soon(sleepAid.set({ music: false }))
  // The volume alone must not send anything. The lamp hears of it only when the music starts
  // again.
  const before = twin(kind).sent.length
  await soon(sleepAid.set({ volume: 3 }))
  expect(twin(kind).sent).toHaveLength(before)
  await soon(sleepAid.set({ music: true }))
  expect(twin(kind).state).toMatchObject({ plays: true, volume: 3 })
})

test.each<Kind>(['QL461A', 'VEY2_B'])('a %s that reports no track plays the one on the screen', async (kind) => {
  const { sleepAid } = await connect(kind)
  const [album] = (await soon(sleepAid.music?.albums() as Promise<{ localMusic: { seqid: number }[] }[]>)) ?? []
  // The twin forgets its track and reports that. The sleep aid must then start with a track from
  // the first album, and screen and lamp must agree on it.
  twin(kind).state.track = 0
  twin(kind).changed()
  await pass(2000)
  await soon(sleepAid.begin())
  expect(album.localMusic.map(({ seqid }) => seqid)).toContain(twin(kind).state.track)
  expect(sleepAid.state.track).toBe(twin(kind).state.track)
})

test.each([
  ['QL461A', 80],
  ['VEY2_B', 100],
] as const)('if light is added to an alarm of a %s, it has %i percent', async (kind, brightness) => {
  const { alarms } = await connect(kind)
  const held = () => twin(kind).state.alarms.map((alarm) => alarm.brightness)
  const dark = { ...(alarms as Alarms).newAlarm(), light: false }
  await soon((alarms as Alarms).save(dark))
  // An alarm without light is held with brightness 0, so switching its light on later needs a
  // brightness from elsewhere: 80 or 100, depending on the lamp.
  expect(held()).toEqual([0])
  const [kept] = (await soon((alarms as Alarms).load())) ?? []
  await soon((alarms as Alarms).save({ ...kept, light: true }))
  expect(held()).toEqual([brightness])
})

test('the first sleep aid on a phone begins with the lamp’s own track, and its brightness has a command', async () => {
  world.dialect.terse = false
  const { state, sent } = twin<WifiLamp>('QL461A')
  state.track = 31_055
  // As the server doesn't answer for the music, the track has to come from the lamp.
  world.faults.set('/pro/config/music', { silent: true })
  const { sleepAid } = await connect('QL461A')
  await soon(sleepAid.begin())
  await soon(sleepAid.set({ brightness: 60 }))
  // The start goes out with operationCode 2, the later change of brightness with 4, and both name
  // the lamp's track.
  expect(sent.filter(({ operation }) => operation === 'sleepAidOperation').map(({ record }) => record)).toMatchObject([
    { operationCode: 2, musicId: 31_055 },
    { operationCode: 4, musicId: 31_055, brightness: 60 },
  ])
})

test('the chosen sleep music stays chosen after an alarm, until another phone chooses other music', async () => {
  const { sleepAid, alarms } = (await connect('QL461A')) as Lamp & { alarms: Alarms }
  const lamp = twin<WifiLamp>('QL461A')
  await soon(sleepAid.begin())
  await soon(sleepAid.set({ music: true, track: 31_055, volume: 2 }))
  await soon(alarms.save({ ...alarms.newAlarm(), light: false, hour: 23 }))
  // From 21:00 this leads to 23:00, when the alarm rings. The lamp now plays the alarm's sound,
  // which must not replace the chosen track 31055.
  await pass(2 * MS_PER_HOUR)
  expect(lamp.state).toMatchObject({ plays: true, track: alarms.newAlarm().sound })
  // The user wants less light, and then none.
  await soon(sleepAid.set({ brightness: 10 }))
  await soon(sleepAid.set({ light: false, music: false }))
  await soon(sleepAid.begin())
  expect(lamp.state).toMatchObject({ plays: true, track: 31_055, volume: 2 })

  // Another phone's choice is played by changing the twin itself and letting it report. This time
  // the new track has to be taken over.
  lamp.state.track = 31_053
  lamp.changed()
  await pass(3 * MS_PER_HOUR)
  await soon((await connect('QL461A')).sleepAid.begin())
  expect(lamp.state.track).toBe(31_053)
})

test('the music lamp’s key beside the flowing light names its pattern, a mere change to it doesn’t', async () => {
  const { light } = await connect('VEY2_B')
  const { sent } = twin<MusicLamp>('VEY2_B')
  for (const change of [
    { lit: true },
    { palette: 'flow' },
    { palette: 'flow', lit: false },
    { palette: 'flow', lit: true },
  ] as const) {
    await soon(light?.set(change) as Promise<unknown>)
  }
  // The first command, which only lights the lamp, is left out. The other three are the change to
  // the flowing light, switching off and switching on.
  const reported = sent.filter(({ operation }) => operation === 'ligthSwitchOpertaion').slice(1)
  const flow = { endData: { given: [2, { fluxaySeqid: 2 }] } }
  expect(reported.map(({ record }) => record)).toMatchObject([
    { operation: 1 },
    { operation: 0, ...flow },
    { operation: 1, ...flow },
  ])
  // `toMatchObject` lets further properties pass, so the missing `endData` has to be checked on
  // its own.
  expect(reported[0].record).not.toHaveProperty('endData')
})

test('the clock settings of a lamp out of reach stay as the lamp has told them, also after a restart', async () => {
  const { clock, link } = await connect('QL461A')
  await soon(clock?.set({ followsNetwork: false }) as Promise<unknown>)
  twin('QL461A').pullPlug()
  await pass(MS_PER_HOUR)
  expect([link.state, clock?.state]).toEqual(['offline', { shows24: true, followsNetwork: false }])
  // The plug is still out, so the lamp can't have told this again after the restart.
  expect((await connect('QL461A')).clock?.state).toEqual({ shows24: true, followsNetwork: false })
})
