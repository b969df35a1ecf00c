import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { Lamp } from '../../../sim/devices/lamps/lamp'
import { MusicPillow } from '../../../sim/devices/monitors/musicPillow'
import type { Fault } from '../../../sim/faults'
import { identityOf, type Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openApp } from '../../../tests/nearby'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_MINUTE } from '../../platform/time/units'
import type { Alarm, Alarms } from '../capabilities/alarms'
import type { Controls } from '../capabilities/controls'
import type { Light, Shine } from '../capabilities/light'
import type { Outcome } from '../capabilities/outcome'
import type { SleepAid } from '../capabilities/sleepAid'

let world: World

const deviceOf = (kind: Kind): BoundDevice => {
  const { deviceId, deviceName, deviceType, deviceMac } = identityOf(kind)
  return { deviceId, deviceName, deviceType, macAddr: deviceMac }
}

/** The music pillow has no light, but sleep music and alarms like a lamp. */
const asLamp = (pillow: MusicPillow) =>
  new Proxy(pillow, {
    get(_, name: keyof MusicPillow | 'pressKey') {
      if (name === 'pressKey') return () => pillow.holdMusicKey()
      const member = pillow[name]
      if (name !== 'state') return typeof member === 'function' ? member.bind(pillow) : member
      const { sound } = pillow.state
      const shines = sound === 'music' ? 'sleepAid' : sound === 'alarm' ? sound : 'off'
      const alarms = pillow.alarms.map((alarm) => ({ ...alarm, id: alarm.id + 1 }))
      return { ...pillow.state, shines, plays: shines !== 'off', alarms }
    },
  }) as unknown as Lamp

function twinOf({ deviceName }: BoundDevice) {
  const twin = world.devices.find<Lamp>(deviceName)
  return twin instanceof MusicPillow ? asLamp(twin) : twin
}

async function connect(kind: Kind) {
  const device = deviceOf(kind)
  const { devices } = world.server
  if (!devices.of(ANNA).some(({ deviceId }) => deviceId === device.deviceId))
    devices.bind(ANNA, { ...device, deviceVersion: '1.05' })
  const { controlsOf, loadFamilies } = await import('../capabilities/controlsOf')
  await loadFamilies([device])
  const controls = controlsOf(device) as Controls & { light: Light; sleepAid: SleepAid; alarms: Alarms }
  const { link, light, sleepAid, alarms } = controls
  link.connect()
  await pass(5000)
  expect(link.state).toBe('connected')
  return { link, light, sleepAid, alarms, lamp: twinOf(device) }
}

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  const root = await signIn(world)
  root.bleEnable = true
})

const ANNA = 1001

/** Each lamp with its operations for light and sleep aid. */
const lamps: [kind: Kind, light: string, sleepAid: string][] = [
  ['QL461E', 'lightOperation', 'sleepAidOperation'],
  ['QL461A', 'lightOperation', 'sleepAidOperation'],
  ['VEY2_B', 'ligthSwitchOpertaion', 'asistSleepOperation'],
  ['VEY_RVB', 'ligthSwitchOpertaion', 'asistSleepOperation'],
  ['TD650W', 'lightSwitchOpertaion', 'asistSleepOperation'],
  ['TD640B', 'ligthSwitchOpertaion', 'asistSleepOperation'],
  ['VEY_RVB_7', 'ligthSwitchOpertaion', 'asistSleepOperation'],
]

/** All devices with a sleep aid and alarms. */
const aids: typeof lamps = [...lamps, ['W672M', '', 'sleepAidOperation']]

/** Starts the sleep aid. A pillow also needs a tap on its player. */
async function fallAsleep({ begin, state, set }: SleepAid) {
  const outcome = await begin()
  return state.light === undefined ? set({ music: true }) : outcome
}

function dropLink(lamp: Lamp) {
  if (!lamp.model.server) lamp.radio.drop()
  else world.devices.server.closeNode(lamp)
}

/** Makes one operation of a lamp fail. */
type Mishap = (lamp: Lamp, operation: string) => void

const fault =
  (fault: Fault): Mishap =>
  ({ state }, operation) =>
    world.faults.set(`${state.deviceName}.${operation}`, fault, 1)

/** Something happens after the lamp has carried out the command, but before its answer arrives. */
const before =
  (happen: (lamp: Lamp) => void): Mishap =>
  (lamp, operation) => {
    fault({ late: 1000 })(lamp, operation)
    setTimeout(happen, 500, lamp)
  }

const mishaps: [name: string, mishap: Mishap][] = [
  ['refused', fault({ refuse: 16 })],
  ['never received', fault({ silent: true })],
  ['answered late', fault({ late: 4000 })],
  ['done, but the answer lost', fault({ lost: true })],
  ['followed by a press of the lamp’s key', before((lamp) => lamp.pressKey())],
  ['followed by a lost connection', before(dropLink)],
]

describe.each(lamps)('the light of a %s', (kind, operation) => {
  /** Some lamps only have presets. */
  const choiceOf = ({ palettes }: Light): Partial<Shine> =>
    palettes.includes('colour')
      ? { palette: 'colour', colour: { r: 0, g: 255, b: 0, w: 9 }, brightness: 60 }
      : { palette: 'presets', preset: 5, brightness: 60 }

  test('goes on with its last colour and brightness', async () => {
    const { light, lamp } = await connect(kind)
    const [palette] = light.palettes
    await soon(light.set({ palette, ...(palette === 'presets' && { preset: 4 }) }))
    const { preset } = light.state
    const { palette: _, ...choice } = choiceOf(light)
    await soon(light.set(choiceOf(light)))
    await soon(light.set({ lit: false }))
    expect([lamp.state.shines, light.state.lit]).toEqual(['off', false])
    expect(await soon(light.set({ lit: true }))).toBe('done')
    // The aroma light gets the colour, not the number of the preset.
    const isReported = kind === 'VEY_RVB' ? { brightness: 60, colour: { r: 159, g: 255, b: 0, w: 0 } } : choice
    expect(lamp.state).toMatchObject({ shines: 'light', ...isReported })
    await soon(light.set({ lit: true, palette }))
    expect(light.state).toMatchObject({ lit: true, palette, preset, ...choice })
  })

  test.each(mishaps)('command %s: afterwards the screen shows what the lamp does', async (_, befall) => {
    const { link, light, lamp } = await connect(kind)
    befall(lamp, operation)
    await soon(light.set(choiceOf(light)), 15_000)
    // Without a connection the light counts as off, and the screen says that the lamp is offline.
    expect(light.state.lit).toBe(link.state === 'connected' && lamp.state.shines === 'light')
    if (light.state.lit) expect(light.state).toMatchObject(choiceOf(light))
  })

  test('keeps the user’s brightness after a sleep aid and an alarm', async () => {
    const { light, sleepAid, alarms, lamp } = await connect(kind)
    const shone = async () => {
      expect(await soon(light.set({ lit: true }))).toBe('done')
      expect([light.state.brightness, lamp.state.brightness]).toEqual([80, 80])
      await soon(light.set({ lit: false }))
    }
    await soon(light.set({ lit: true, brightness: 80 }))
    await soon(sleepAid.begin())
    await pass(61 * MS_PER_MINUTE)
    await shone()
    await soon(alarms.save({ ...alarms.newAlarm(), hour: 23 }))
    await pass(90 * MS_PER_MINUTE)
    await shone()
  })

  test('reports of the user’s own changes don’t move a slider back, the lamp’s key does', async () => {
    const { light, lamp } = await connect(kind)
    await soon(light.set({ lit: true }))
    const seen: number[] = []
    for (let brightness = 10; brightness <= 90; brightness += 10) {
      await soon(light.set({ brightness }), 150)
      seen.push(light.state.brightness)
    }
    await pass(3000)
    expect(seen).toEqual([10, 20, 30, 40, 50, 60, 70, 80, 90])
    expect([light.state.brightness, lamp.state.brightness]).toEqual([90, 90])
    lamp.pressKey()
    await pass(500)
    expect(light.state.lit).toBe(false)
  })
})

test.each(lamps)(
  'a second press of the key of a %s is noticed while the phone still asks about the first',
  async (kind) => {
    const { light, sleepAid, lamp } = await connect(kind)
    await soon(light.set({ lit: true }))
    world.faults.set(
      `${lamp.state.deviceName}.${lamp.model.server && kind !== 'TD650W' ? 'getWorkMode' : 'queryWorkMode'}`,
      { late: 3000 },
      1,
    )
    lamp.pressKey()
    await pass(1000)
    lamp.pressKey()
    await pass(10_000)
    expect(lamp.state.shines).not.toBe('off')
    expect(light.state.lit || sleepAid.state.light).toBe(true)
  },
)

describe.each(aids)('the sleep aid of a %s', (kind, _, operation) => {
  const lit = (light: boolean) => (kind === 'W672M' ? {} : { light })

  test('starts with light and music, and ends by itself', async () => {
    const { sleepAid, lamp } = await connect(kind)
    const music = Boolean(sleepAid.music)
    await soon(sleepAid.set({ minutes: 15 }))
    expect(lamp.state.shines).toBe('off')
    expect(await soon(fallAsleep(sleepAid))).toBe('done')
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['sleepAid', music])
    expect(sleepAid.state).toMatchObject({ ...lit(true), music, minutes: 15 })
    await pass(14 * MS_PER_MINUTE)
    expect(lamp.state.shines).toBe('sleepAid')
    await pass(2 * MS_PER_MINUTE)
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['off', false])
    expect(sleepAid.state).toMatchObject({ ...lit(false), music: false })
  })

  test('keeps its volume if it is started while an alarm rings', async () => {
    const { sleepAid, alarms, lamp } = await connect(kind)
    await soon(sleepAid.set({ volume: 3 }))
    await soon(alarms.save({ ...alarms.newAlarm(), hour: 22 }))
    await pass(61 * MS_PER_MINUTE)
    expect(lamp.state.shines).toBe('alarm')
    await soon(fallAsleep(sleepAid))
    expect(sleepAid.state.volume).toBe(3)
  })

  test('is shown as off if it has ended while the device was out of reach', async () => {
    const { link, sleepAid, lamp } = await connect(kind)
    await soon(fallAsleep(sleepAid))
    lamp.pullPlug()
    await pass(1000)
    lamp.plugIn()
    await pass(15_000)
    link.connect()
    await pass(5000)
    expect([link.state, sleepAid.state]).toMatchObject(['connected', { ...lit(false), music: false }])
  })

  test.each(mishaps)('command %s: afterwards the screen shows what the lamp does', async (_, befall) => {
    const { link, sleepAid, lamp } = await connect(kind)
    befall(lamp, operation)
    await soon(fallAsleep(sleepAid), 15_000)
    const { shines, plays } = link.state === 'connected' ? lamp.state : { shines: 'off', plays: false }
    expect(sleepAid.state).toMatchObject({ ...lit(shines === 'sleepAid'), music: plays })
  })
})

test.each(aids)('a %s doesn’t wait for a server that doesn’t answer', async (kind) => {
  const { light, sleepAid, lamp } = await connect(kind)
  for (const path of ['/pro/config/music', '/kelvanor-discovery/musicAlbum/albumsPtoB']) {
    world.faults.set(path, { silent: true })
  }
  const music = Boolean(sleepAid.music)
  fallAsleep(sleepAid)
  await pass(500)
  expect([lamp.state.shines, lamp.state.plays]).toEqual(['sleepAid', music])
  if (music) sleepAid.set({ music: false })
  await pass(100)
  expect(lamp.state.plays).toBe(false)
  if (!light) return
  light.set({ lit: true })
  await pass(300)
  expect(lamp.state.shines).toBe('light')
  light.set({ lit: false })
  await pass(100)
  expect(lamp.state.shines).toBe('off')
})

test.each(lamps)(
  'a %s that answers late ends in the last chosen state, without repeated commands',
  async (kind, shine) => {
    const { light, sleepAid, lamp } = await connect(kind)
    await soon(light.set({ lit: true, brightness: 50 }))
    const asked = () => lamp.sent.filter(({ operation }) => operation === shine).length
    const before = asked()
    world.faults.set(lamp.state.deviceName, { late: 2000 })
    const [first, second] = light.palettes.includes('colour')
      ? [{ brightness: 24 }, { palette: 'colour', colour: { r: 0, g: 255, b: 0, w: 9 } } as const]
      : [{ brightness: 24 }, { preset: 5 }]
    light.set(first)
    light.set(second)
    await pass(50)
    // The screen shows the change at once.
    expect(light.state).toMatchObject({ ...first, ...second })
    await pass(15_000)
    expect(light.state).toMatchObject({ lit: true, ...first, ...second })
    expect([lamp.state.brightness, asked() - before]).toEqual([24, 2])
    light.set({ preset: 3 })
    light.set({ lit: false })
    await pass(20)
    expect(lamp.state.shines).toBe('off')
    await pass(15_000)
    expect([lamp.state.shines, light.state.lit, sleepAid.state.light]).toEqual(['off', false, false])
  },
)

test.each(lamps)(
  'a %s can be switched while all its answers are lost, and afterwards the screen shows its real state',
  async (kind) => {
    const { light, lamp } = await connect(kind)
    await soon(light.set({ lit: true }))
    world.faults.set(lamp.state.deviceName, { lost: true })
    light.set({ lit: false })
    await pass(1000)
    light.set({ lit: true })
    await pass(15_000)
    expect(lamp.state.shines).toBe('light')
    light.set({ lit: false })
    await pass(30_000)
    world.faults.clear()
    await pass(20_000)
    expect([lamp.state.shines, light.state.lit]).toEqual(['off', false])
  },
)

/** Taps while the light is on, each with the milliseconds until the next, and the final state of the lamp. */
const taps: [string, (lamp: { light: Light; sleepAid: SleepAid }) => [() => unknown, number][], object][] = [
  [
    'light, after all',
    ({ light, sleepAid }) => [
      [() => sleepAid.begin(), 150],
      [() => light.set({ preset: 4 }), 150],
      [() => sleepAid.set({ light: true, brightness: 30 }), 2500],
      [() => light.set({ lit: true }), 0],
    ],
    { shines: 'light', plays: false },
  ],
  [
    'sleep aid, after all',
    ({ light, sleepAid }) => [
      [() => sleepAid.begin(), 9000],
      [() => light.set({ lit: true }), 150],
      [() => sleepAid.begin(), 0],
    ],
    { shines: 'sleepAid' },
  ],
  [
    'sleep aid without music',
    ({ sleepAid }) => [
      [() => sleepAid.begin(), 100],
      [() => sleepAid.music && sleepAid.set({ music: false }), 0],
    ],
    { shines: 'sleepAid', plays: false },
  ],
]
describe.each(taps)('after quick taps: %s', (_, tapsOn, does) => {
  test.each(lamps)('a slow %s ends in the state that was chosen last', async (kind) => {
    const { light, sleepAid, lamp } = await connect(kind)
    await soon(light.set({ lit: true }))
    world.faults.set(lamp.state.deviceName, { late: 2000 })
    for (const [tap, pause] of tapsOn({ light, sleepAid })) {
      tap()
      await pass(pause)
    }
    await pass(30_000)
    expect(lamp.state).toMatchObject(does)
    expect([light.state.lit, sleepAid.state.light]).toEqual([
      lamp.state.shines === 'light',
      lamp.state.shines === 'sleepAid',
    ])
  })
})

test.each(lamps)('a light that is switched on during the sleep aid of a %s stays on', async (kind) => {
  const { light, sleepAid, lamp } = await connect(kind)
  await soon(sleepAid.begin())
  expect(await soon(light.set({ lit: true }))).toBe('done')
  expect([light.state.lit, sleepAid.state.light, sleepAid.state.music]).toEqual([true, false, false])
  await pass(60 * MS_PER_MINUTE)
  expect(lamp.state.shines).toBe('light')
})

/** Connects anew. The lamp hasn't told yet what it does. */
async function connectAnew(kind: Kind) {
  const { controlsOf, letGoOfDevices } = await import('../capabilities/controlsOf')
  letGoOfDevices()
  const controls = controlsOf(deviceOf(kind)) as Required<Controls>
  for (const question of ['queryWorkMode', 'getWorkMode'])
    world.faults.set(`${deviceOf(kind).deviceName}.${question}`, { late: 1000 }, 1)
  controls.link.connect()
  while (controls.link.state !== 'connected') await pass(20)
  return controls
}

test.each(lamps)('it also stays on if the phone was still asking the %s what it does', async (kind) => {
  const { sleepAid, lamp } = await connect(kind)
  await soon(sleepAid.begin())
  const { light } = await connectAnew(kind)
  await soon(light.set({ lit: true }), 10_000)
  await pass(60 * MS_PER_MINUTE)
  expect([lamp.state.shines, lamp.state.plays]).toEqual(['light', false])
})

test.each(lamps)('then the light of the sleep aid of a %s goes on beside its music', async (kind) => {
  const { sleepAid, lamp } = await connect(kind)
  for (const change of [{ light: true }, { warmth: 60 }]) {
    await soon(sleepAid.begin())
    await soon(sleepAid.set({ light: false }))
    const { plays } = lamp.state
    const { sleepAid: again } = await connectAnew(kind)
    await soon(again.set(change), 10_000)
    await pass(5000)
    expect([lamp.state.shines, lamp.state.plays, again.state.light]).toEqual(['sleepAid', plays, true])
    await soon(again.set({ light: false }))
  }
})

test.each<[Kind, Kind]>([
  ['VEY2_B', 'VEY_RVB'],
  ['TD640B', 'VEY_RVB_7'],
])('reports of a %s don’t change the state of a %s in the same room', async (one, other) => {
  world.dialect.terse = true
  const { light } = await connect(one)
  const { light: dark } = await connect(other)
  await soon(light.set({ lit: true }))
  expect([light.state.lit, dark.state.lit]).toEqual([true, false])
})

test.each<Kind>(['VEY2_B', 'VEY_RVB'])(
  'on a new phone the music of a slow %s can be paused and played at once',
  async (kind) => {
    const { sleepAid, lamp } = await connect(kind)
    world.faults.set(lamp.state.deviceName, { late: 2000 })
    sleepAid.music?.albums()
    sleepAid.begin()
    for (const change of [{ volume: 3 }, { warmth: 60 }, { music: false }]) {
      await pass(4000)
      sleepAid.set(change)
    }
    await pass(4000)
    expect([await soon(sleepAid.set({ music: true }), 20_000), lamp.state.plays]).toEqual(['done', true])
  },
)

test.each<Kind>(['VEY2_B', 'VEY_RVB'])('volume and repetition of a %s can be changed while it plays', async (kind) => {
  const { sleepAid, alarms, lamp } = await connect(kind)
  await soon(sleepAid.begin())
  for (const change of [{ volume: 9 }, { repeatsOne: false }]) expect(await soon(sleepAid.set(change))).toBe('done')
  expect(lamp.state).toMatchObject({ plays: true, volume: 9, playMode: 0 })
  // The preview of an alarm's sound must not end with a lower volume.
  await soon(alarms.sounds?.play(31002, 12) as Promise<Outcome>)
  await soon(alarms.sounds?.stop() as Promise<Outcome>)
  expect(lamp.state).toMatchObject({ plays: false, volume: 12 })
})

test.each<Kind>(['VEY2_B', 'VEY_RVB'])(
  'after the preview of an alarm, a slow %s plays the sleep music again',
  async (kind) => {
    const { sleepAid, alarms, lamp } = await connect(kind)
    await soon(sleepAid.begin())
    const { track } = lamp.state
    world.faults.set(lamp.state.deviceName, { late: 2000 })
    await soon(alarms.preview?.(alarms.newAlarm()) as Promise<Outcome>, 2100)
    alarms.preview?.()
    await soon(sleepAid.begin(), 30_000)
    expect(lamp.state).toMatchObject({ shines: 'sleepAid', plays: true, track })
  },
)

test.each<Kind>(['QL461A', 'TD650W', 'TD640B', 'VEY_RVB_7'])(
  'if the app is closed while a %s previews an alarm, its next start ends the preview',
  async (kind) => {
    const { alarms, lamp } = await connect(kind)
    await soon(alarms.preview?.(alarms.newAlarm()) as Promise<Outcome>)
    expect([lamp.state.previews, lamp.state.plays]).toEqual([true, true])
    await openApp(world, ANNA)
    const later = await connect(kind)
    expect([lamp.state.previews, lamp.state.plays, later.alarms.previewing]).toEqual([false, false, false])
  },
)

test('a lamp wakes its user for as many minutes as the alarm says, and tells them in the panel', async () => {
  const { alarms, lamp } = await connect('QL461E')
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 22, lasts: 15 }))
  const card = world.things.find(({ name }) => name === lamp.name)
  expect(card?.state?.()).toContain('wakes at 22:00 for 15 min')
  await pass(74 * MS_PER_MINUTE)
  expect(lamp.state.shines).toBe('alarm')
  await pass(2 * MS_PER_MINUTE)
  expect(lamp.state.shines).toBe('off')
})

/** The requests that add, change and delete an alarm: to the server, to the lamp, or to both in this order. */
const ways: Partial<Record<Kind, string[][]>> = {
  VEY2_B: [
    ['/pro/scene/clock/add', 'ql438bBleApi.colockConfig'],
    ['/pro/scene/clock/update'],
    ['/pro/scene/clock/del'],
  ],
  VEY_RVB: [['/pro/scene/clock/add', 'rv22605Api.colockConfig'], ['/pro/scene/clock/update'], ['/pro/scene/clock/del']],
  TD650W: Array(3).fill(['/pro/td650/clock/config/update']),
  TD640B: Array(3).fill(['td640bBleApi.colockConfig']),
  VEY_RVB_7: Array(3).fill(['rv22607BleApi.colockConfig']),
  W672M: Array(3).fill(['w672mBleApi.setAlarmConfig']),
}
const wayOfLamps = ['add', 'update', 'del'].map((what) => [`/pro/ql461/clock/config/${what}`])

describe.each(aids)('the alarms of a %s', (kind) => {
  const own = async (alarms: Alarms) => ((await soon(alarms.load())) as Alarm[]).filter(({ builtIn }) => !builtIn)
  const held = ({ state }: Lamp) => state.alarms.filter(({ id }) => id)

  test('ring without the phone, and only once', async () => {
    const { alarms, lamp } = await connect(kind)
    expect(await own(alarms)).toEqual([])
    expect(await soon(alarms.save({ ...alarms.newAlarm(), days: 0, hour: 6, minute: 30 }))).toBe('done')
    const [alarm] = await own(alarms)
    expect(alarm).toMatchObject({ on: true, hour: 6, minute: 30, days: 0 })
    await pass(9.4 * 60 * MS_PER_MINUTE)
    expect(lamp.state.shines).toBe('off')
    await pass(7 * MS_PER_MINUTE)
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['alarm', Boolean(alarms.sounds)])
    await pass(24 * 60 * MS_PER_MINUTE)
    expect(lamp.state.shines).toBe('off')
  })

  test('are changed later if the lamp is offline, or not at all', async () => {
    const { alarms, lamp } = await connect(kind)
    await soon(alarms.save({ ...alarms.newAlarm(), days: 127 }))
    const [alarm] = await own(alarms)
    lamp.pullPlug()
    await pass(1000)
    const isNearby = !lamp.model.server
    // A clock may never get the change, so the user has to be warned.
    const isClock = ['TD650W', 'TD640B', 'VEY_RVB_7', 'W672M'].includes(kind)
    const outcome = isClock ? 'unconfirmed' : isNearby ? 'failed' : 'stored'
    expect(await soon(alarms.save({ ...alarm, hour: 5 }), 20_000)).toBe(outcome)
    lamp.plugIn()
    await pass(15_000)
    const hour = isNearby ? 8 : 5
    expect([await own(alarms), held(lamp)]).toMatchObject([[{ hour }], [{ hour, days: 127 }]])
    expect(await soon(alarms.remove(alarm))).toBe('done')
    expect([await own(alarms), held(lamp)]).toEqual([[], []])
  })

  const [adding, [change], [deletion]] = ways[kind] ?? wayOfLamps
  const faults = adding.flatMap((name): [string, Fault][] => {
    const failures: Fault[] = name.startsWith('/') ? [{ refuse: 1 }] : [{ refuse: -1 }, { silent: true }]
    return [...failures, { lost: true } as const].map((fault) => [name, fault])
  })

  test.each(faults)('if %s fails, a second attempt to save doesn’t add a second alarm: %o', async (name, fault) => {
    const { alarms, lamp } = await connect(kind)
    world.faults.set(name, fault)
    const alarm = { ...alarms.newAlarm(), hour: 6, days: 31 }
    const outcome = await soon(alarms.save(alarm), 80_000)
    // After a lost answer the app may find the alarm on the server's list.
    expect(outcome === 'done' && !fault.lost).toBe(false)
    world.faults.clear()
    expect(await soon(alarms.save(alarm))).toBe('done')
    expect(await own(alarms)).toMatchObject([{ hour: 6, days: 31 }])
    expect(held(lamp)).toMatchObject([{ hour: 6, days: 31 }])
  })

  test('are still listed if they could not be switched off or deleted', async () => {
    const { alarms, lamp } = await connect(kind)
    await soon(alarms.save({ ...alarms.newAlarm(), days: 127 }))
    const [alarm] = await own(alarms)
    world.faults.set(change, { refuse: 1 }, 1)
    expect(await soon((alarms.turn ?? alarms.save)({ ...alarm, on: false }))).not.toBe('done')
    world.faults.set(deletion, { refuse: 1 }, 1)
    expect(await soon(alarms.remove(alarm))).not.toBe('done')
    expect([await own(alarms), held(lamp)]).toMatchObject([[{ on: true }], [{ on: true }]])
  })
})

describe.each<[Kind, object: string]>([
  ['VEY2_B', 'ql438bBleApi'],
  ['VEY_RVB', 'rv22605Api'],
])('a %s, whose alarms can’t be read, rings at the listed times', (kind, object) => {
  const messages = [
    ...['add', 'update', 'del'].map((what) => `/pro/scene/clock/${what}`),
    ...['colockConfig', 'clockOperation'].map((name) => `${object}.${name}`),
  ]
  const mishaps: [string, Fault][] = [
    ['refused', { refuse: 1 }],
    ['never received', { silent: true }],
    ['done, but the answer lost', { lost: true }],
  ]
  const cases = messages.flatMap((message) => mishaps.map(([name, fault]) => [message, name, fault] as const))

  test.each(cases)('%s %s', async (message, _, fault) => {
    const { alarms, link, lamp } = await connect(kind)
    const rings = () => lamp.state.alarms.filter(({ on }) => on).map(({ hour }) => hour)
    async function isListed() {
      const listed = ((await soon(alarms.load(), 20_000)) ?? []).filter(({ on }) => on).map(({ hour }) => hour)
      expect(listed.sort()).toEqual(rings().sort())
    }
    const carryOut = async (command: Promise<unknown>) => {
      await soon(command, 80_000)
      await isListed()
    }
    const change = alarms.turn ?? alarms.save
    await carryOut(alarms.save({ ...alarms.newAlarm(), days: 127, hour: 5 }))
    world.faults.set(message, fault, 2)
    await carryOut(alarms.save({ ...alarms.newAlarm(), days: 127, hour: 6 }))
    const [five] = (await soon(alarms.load())) as Alarm[]
    await carryOut(change({ ...five, on: false }))
    await carryOut(change({ ...five, on: true }))
    await carryOut(alarms.remove(five))
    world.faults.clear()
    lamp.radio.drop()
    await soon(link.connect(), 10_000)
    await isListed()
  })

  test('also if the lamp gets an alarm that rings once only after its time', async () => {
    world.dialect.terse = false
    const { alarms, link, lamp } = await connect(kind)
    world.faults.set(`${object}.colockConfig`, { silent: true })
    await soon(alarms.save({ ...alarms.newAlarm(), days: 0, hour: 6 }), 20_000)
    world.faults.clear()
    lamp.radio.drop()
    await pass(20 * 60 * MS_PER_MINUTE)
    await soon(link.connect(), 10_000)
    expect(lamp.state.alarms).toMatchObject([{ hour: 6, on: false }])
    await pass(13.1 * 60 * MS_PER_MINUTE)
    expect(lamp.state.shines).toBe('off')
  })

  test('also two new ones whose answers were lost', async () => {
    const { alarms, lamp } = await connect(kind)
    const list = kind === 'VEY2_B' ? '/pro/scene/clock/get' : '/pro/scene/clock/config/get'
    world.faults.set('/pro/scene/clock/add', { lost: true })
    world.faults.set(list, { silent: true })
    for (const hour of [6, 7]) {
      expect(await soon(alarms.save({ ...alarms.newAlarm(), days: 127, hour }), 200_000)).toBe('unsaved')
    }
    world.faults.clear()
    const listed = ((await soon(alarms.load(), 20_000)) ?? []).filter(({ on }) => on).map(({ hour }) => hour)
    expect(listed).toEqual([6, 7])
    expect(lamp.state.alarms.filter(({ on }) => on).map(({ hour }) => hour)).toEqual(listed)
  })
})

test.each(lamps)('after twenty lost connections in a night a %s is still off', async (kind) => {
  const { link, light, lamp } = await connect(kind)
  await soon(light.set({ lit: true }))
  await soon(light.set({ lit: false }))
  const before = lamp.sent.length
  for (let drop = 0; drop < 20; drop++) {
    dropLink(lamp)
    if (!lamp.model.server) link.connect()
    await pass(20 * 60_000)
    expect(link.state).toBe('connected')
  }
  const asked = new Set(lamp.sent.slice(before).map(({ operation }) => operation))
  const harmless = /^(get|query)|^(syncLang|login|userInfo|checkTime)$/
  expect([...asked].filter((operation) => !harmless.test(operation))).toEqual([])
  expect(lamp.state.shines).toBe('off')
})

test.each(lamps)('a silent %s is asked ever more rarely, and at once when the user is back', async (kind) => {
  const { light, lamp } = await connect(kind)
  await soon(light.set({ lit: true }))
  const { length } = lamp.sent
  world.faults.set(lamp.state.deviceName, { lost: true })
  lamp.changed()
  await pass(8 * 60 * MS_PER_MINUTE)
  expect(lamp.sent.length - length).toBeLessThan(70)
  lamp.darken()
  world.phone.background()
  world.faults.clear()
  world.phone.foreground()
  await pass(1000)
  expect(light.state.lit).toBe(false)
})
