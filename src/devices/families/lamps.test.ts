import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { Lamp } from '../../../sim/devices/lamps/lamp'
import { MusicPillow } from '../../../sim/devices/monitors/musicPillow'
import type { Fault } from '../../../sim/faults'
import { identityOf, type Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import type { Alarm, Alarms } from '../capabilities/alarms'
import type { Controls } from '../capabilities/controls'
import type { Light, Shine } from '../capabilities/light'
import type { Outcome } from '../capabilities/outcome'
import type { SleepAid } from '../capabilities/sleepAid'
import type { BoundDevice } from '../kinds/boundDevice'

let world: World

const deviceOf = (kind: Kind): BoundDevice => {
  const { deviceId, deviceName, deviceType, deviceMac } = identityOf(kind)
  return { deviceId, deviceName, deviceType, macAddr: deviceMac }
}

/** A pillow has no light, but it plays its user to sleep and wakes them as lamps do. */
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
const MINUTE = 60_000

/** Each lamp with the operations that carry its light and its sleep aid. */
const lamps: [kind: Kind, light: string, sleepAid: string][] = [
  ['QL461E', 'lightOperation', 'sleepAidOperation'],
  ['QL461A', 'lightOperation', 'sleepAidOperation'],
  ['VEY2_B', 'ligthSwitchOpertaion', 'asistSleepOperation'],
  ['VEY_RVB', 'ligthSwitchOpertaion', 'asistSleepOperation'],
  ['TD650W', 'lightSwitchOpertaion', 'asistSleepOperation'],
  ['TD640B', 'ligthSwitchOpertaion', 'asistSleepOperation'],
  ['VEY_RVB_7', 'ligthSwitchOpertaion', 'asistSleepOperation'],
]

/** Those that help to fall asleep, and wake. */
const aids: typeof lamps = [...lamps, ['W672M', '', 'sleepAidOperation']]

/** A lamp begins with its page, a pillow with a tap on its player. */
async function fallAsleep({ begin, now, set }: SleepAid) {
  const outcome = await begin()
  return now.light === undefined ? set({ music: true }) : outcome
}

function dropLink(lamp: Lamp) {
  if (!lamp.model.server) lamp.radio.drop()
  else world.devices.server.closeNode(lamp)
}

/** What can befall one operation of a lamp. */
type WifiFailure = (lamp: Lamp, operation: string) => void

const fault =
  (fault: Fault): WifiFailure =>
  ({ state }, operation) =>
    world.faults.set(`${state.deviceName}.${operation}`, fault, 1)

/** It has obeyed, and before the phone hears of that something else happens. */
const before =
  (happen: (lamp: Lamp) => void): WifiFailure =>
  (lamp, operation) => {
    fault({ late: 1000 })(lamp, operation)
    setTimeout(happen, 500, lamp)
  }

const mishaps: [name: string, mishap: WifiFailure][] = [
  ['refused', fault({ refuse: 16 })],
  ['not heard', fault({ silent: true })],
  ['obeyed late', fault({ late: 4000 })],
  ['obeyed without an answer', fault({ lost: true })],
  ['overtaken by a hand at the lamp', before((lamp) => lamp.pressKey())],
  ['cut off halfway', before(dropLink)],
]

describe.each(lamps)('the light of a %s', (kind, operation) => {
  /** Not every lamp has colours of one's own. */
  const choiceOf = ({ palettes }: Light): Partial<Shine> =>
    palettes.includes('colour')
      ? { palette: 'colour', colour: { r: 0, g: 255, b: 0, w: 9 }, brightness: 60 }
      : { palette: 'presets', preset: 5, brightness: 60 }

  test('lights as it last did, in a colour of one’s own or in another light', async () => {
    const { light, lamp } = await connect(kind)
    const [palette] = light.palettes
    await soon(light.set({ palette, ...(palette === 'presets' && { preset: 4 }) }))
    const { preset } = light.now
    const { palette: _, ...choice } = choiceOf(light)
    await soon(light.set(choiceOf(light)))
    await soon(light.set({ lit: false }))
    expect([lamp.state.shines, light.now.lit]).toEqual(['off', false])
    expect(await soon(light.set({ lit: true }))).toBe('done')
    // The aroma light hears of no places, only of colours.
    const isTold = kind === 'VEY_RVB' ? { brightness: 60, colour: { r: 159, g: 255, b: 0, w: 0 } } : choice
    expect(lamp.state).toMatchObject({ shines: 'light', ...isTold })
    await soon(light.set({ lit: true, palette }))
    expect(light.now).toMatchObject({ lit: true, palette, preset, ...choice })
  })

  test.each(mishaps)('%s: afterwards the screen says what the lamp does', async (_, befall) => {
    const { link, light, lamp } = await connect(kind)
    befall(lamp, operation)
    await soon(light.set(choiceOf(light)), 15_000)
    // Without a link a line above the light says so.
    expect(light.now.lit).toBe(link.state === 'connected' && lamp.state.shines === 'light')
    if (light.now.lit) expect(light.now).toMatchObject(choiceOf(light))
  })

  test('lights as its user left it, whatever shone in the evening and woke them', async () => {
    const { light, sleepAid, alarms, lamp } = await connect(kind)
    const shone = async () => {
      expect(await soon(light.set({ lit: true }))).toBe('done')
      expect([light.now.brightness, lamp.state.brightness]).toEqual([80, 80])
      await soon(light.set({ lit: false }))
    }
    await soon(light.set({ lit: true, brightness: 80 }))
    await soon(sleepAid.begin())
    await pass(61 * MINUTE)
    await shone()
    await soon(alarms.save({ ...alarms.first(), hour: 23 }))
    await pass(90 * MINUTE)
    await shone()
  })

  test('news of its own changes doesn’t move a slider back, a hand at the lamp does', async () => {
    const { light, lamp } = await connect(kind)
    await soon(light.set({ lit: true }))
    const seen: number[] = []
    for (let brightness = 10; brightness <= 90; brightness += 10) {
      await soon(light.set({ brightness }), 150)
      seen.push(light.now.brightness)
    }
    await pass(3000)
    expect(seen).toEqual([10, 20, 30, 40, 50, 60, 70, 80, 90])
    expect([light.now.brightness, lamp.state.brightness]).toEqual([90, 90])
    lamp.pressKey()
    await pass(500)
    expect(light.now.lit).toBe(false)
  })
})

test.each(lamps)('a second hand at a %s is seen, too, while the phone still asks about the first', async (kind) => {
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
  expect(light.now.lit || sleepAid.now.light).toBe(true)
})

describe.each(aids)('the sleep aid of a %s', (kind, _, operation) => {
  const lit = (light: boolean) => (kind === 'W672M' ? {} : { light })

  test('begins with all that the lamp has, and ends by itself', async () => {
    const { sleepAid, lamp } = await connect(kind)
    const music = Boolean(sleepAid.music)
    await soon(sleepAid.set({ minutes: 15 }))
    expect(lamp.state.shines).toBe('off')
    expect(await soon(fallAsleep(sleepAid))).toBe('done')
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['sleepAid', music])
    expect(sleepAid.now).toMatchObject({ ...lit(true), music, minutes: 15 })
    await pass(14 * MINUTE)
    expect(lamp.state.shines).toBe('sleepAid')
    await pass(2 * MINUTE)
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['off', false])
    expect(sleepAid.now).toMatchObject({ ...lit(false), music: false })
  })

  test('is no louder for whoever asks for it while an alarm rings', async () => {
    const { sleepAid, alarms, lamp } = await connect(kind)
    await soon(sleepAid.set({ volume: 3 }))
    await soon(alarms.save({ ...alarms.first(), hour: 22 }))
    await pass(61 * MINUTE)
    expect(lamp.state.shines).toBe('alarm')
    await soon(fallAsleep(sleepAid))
    expect(sleepAid.now.volume).toBe(3)
  })

  test('what ended while there was no way to it is over once there is one', async () => {
    const { link, sleepAid, lamp } = await connect(kind)
    await soon(fallAsleep(sleepAid))
    lamp.pullPlug()
    await pass(1000)
    lamp.plugIn()
    await pass(15_000)
    link.connect()
    await pass(5000)
    expect([link.state, sleepAid.now]).toMatchObject(['connected', { ...lit(false), music: false }])
  })

  test.each(mishaps)('%s: afterwards the screen says what the lamp does', async (_, befall) => {
    const { link, sleepAid, lamp } = await connect(kind)
    befall(lamp, operation)
    await soon(fallAsleep(sleepAid), 15_000)
    const { shines, plays } = link.state === 'connected' ? lamp.state : { shines: 'off', plays: false }
    expect(sleepAid.now).toMatchObject({ ...lit(shines === 'sleepAid'), music: plays })
  })
})

test.each(aids)('a silent server holds up nothing that a %s does', async (kind) => {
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

test.each(lamps)('a %s that answers late does what was tapped last, each thing once', async (kind, shine) => {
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
  // At once, under the finger.
  expect(light.now).toMatchObject({ ...first, ...second })
  await pass(15_000)
  expect(light.now).toMatchObject({ lit: true, ...first, ...second })
  expect([lamp.state.brightness, asked() - before]).toEqual([24, 2])
  light.set({ preset: 3 })
  light.set({ lit: false })
  await pass(20)
  expect(lamp.state.shines).toBe('off')
  await pass(15_000)
  expect([lamp.state.shines, light.now.lit, sleepAid.now.light]).toEqual(['off', false, false])
})

test.each(lamps)(
  'while no answer of a %s arrives it obeys all the same, and is seen as it is afterwards',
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
    expect([lamp.state.shines, light.now.lit]).toEqual(['off', false])
  },
)

/** Taps on a lamp that shines, each with the milliseconds until the next, and what it does in the end. */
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
describe.each(taps)('%s', (_, tapsOn, does) => {
  test.each(lamps)('is what a slow %s does when that was wanted last', async (kind) => {
    const { light, sleepAid, lamp } = await connect(kind)
    await soon(light.set({ lit: true }))
    world.faults.set(lamp.state.deviceName, { late: 2000 })
    for (const [tap, pause] of tapsOn({ light, sleepAid })) {
      tap()
      await pass(pause)
    }
    await pass(30_000)
    expect(lamp.state).toMatchObject(does)
    expect([light.now.lit, sleepAid.now.light]).toEqual([
      lamp.state.shines === 'light',
      lamp.state.shines === 'sleepAid',
    ])
  })
})

test.each(lamps)('light that is wanted while a %s helps somebody to sleep outlasts that', async (kind) => {
  const { light, sleepAid, lamp } = await connect(kind)
  await soon(sleepAid.begin())
  expect(await soon(light.set({ lit: true }))).toBe('done')
  expect([light.now.lit, sleepAid.now.light, sleepAid.now.music]).toEqual([true, false, false])
  await pass(60 * MINUTE)
  expect(lamp.state.shines).toBe('light')
})

test.each<[Kind, Kind]>([
  ['VEY2_B', 'VEY_RVB'],
  ['TD640B', 'VEY_RVB_7'],
])('what a %s tells is nothing that a %s in the same room does', async (one, other) => {
  world.dialect.terse = true
  const { light } = await connect(one)
  const { light: dark } = await connect(other)
  await soon(light.set({ lit: true }))
  expect([light.now.lit, dark.now.lit]).toEqual([true, false])
})

test.each<Kind>(['VEY2_B', 'VEY_RVB'])(
  'how loud a %s plays and what comes next is changed while it plays',
  async (kind) => {
    const { sleepAid, alarms, lamp } = await connect(kind)
    await soon(sleepAid.begin())
    for (const change of [{ volume: 9 }, { repeatsOne: false }]) expect(await soon(sleepAid.set(change))).toBe('done')
    expect(lamp.state).toMatchObject({ plays: true, volume: 9, playMode: 0 })
    // To try the sound of an alarm and leave it makes nothing softer.
    await soon(alarms.sounds?.play(31002, 12) as Promise<Outcome>)
    await soon(alarms.sounds?.stop() as Promise<Outcome>)
    expect(lamp.state).toMatchObject({ plays: false, volume: 12 })
  },
)

test.each<Kind>(['VEY2_B', 'VEY_RVB'])(
  'a slow %s plays no alarm to whoever falls asleep after they have tried one',
  async (kind) => {
    const { sleepAid, alarms, lamp } = await connect(kind)
    await soon(sleepAid.begin())
    const { track } = lamp.state
    world.faults.set(lamp.state.deviceName, { late: 2000 })
    await soon(alarms.preview?.(alarms.first()) as Promise<Outcome>, 2100)
    alarms.preview?.()
    await soon(sleepAid.begin(), 30_000)
    expect(lamp.state).toMatchObject({ shines: 'sleepAid', plays: true, track })
  },
)

/** What an alarm needs on its way: the server, the lamp itself, or one after the other. Changes and deletions go last. */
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

  test('wake without the phone, once', async () => {
    const { alarms, lamp } = await connect(kind)
    expect(await own(alarms)).toEqual([])
    expect(await soon(alarms.save({ ...alarms.first(), days: 0, hour: 6, minute: 30 }))).toBe('done')
    const [alarm] = await own(alarms)
    expect(alarm).toMatchObject({ on: true, hour: 6, minute: 30, days: 0 })
    await pass(9.4 * 60 * MINUTE)
    expect(lamp.state.shines).toBe('off')
    await pass(7 * MINUTE)
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['alarm', Boolean(alarms.sounds)])
    await pass(24 * 60 * MINUTE)
    expect(lamp.state.shines).toBe('off')
  })

  test('what is changed while the lamp is away reaches it later, or not at all', async () => {
    const { alarms, lamp } = await connect(kind)
    await soon(alarms.save({ ...alarms.first(), days: 127 }))
    const [alarm] = await own(alarms)
    lamp.pullPlug()
    await pass(1000)
    const isNearby = !lamp.model.server
    // Nobody should rely on a clock that may never get its alarm.
    const isClock = ['TD650W', 'TD640B', 'VEY_RVB_7', 'W672M'].includes(kind)
    const outcome = isClock ? 'unheard' : isNearby ? 'failed' : 'stored'
    expect(await soon(alarms.save({ ...alarm, hour: 5 }), 20_000)).toBe(outcome)
    lamp.plugIn()
    await pass(15_000)
    const hour = isNearby ? 8 : 5
    expect([await own(alarms), held(lamp)]).toMatchObject([[{ hour }], [{ hour, days: 127 }]])
    expect(await soon(alarms.remove(alarm))).toBe('done')
    expect([await own(alarms), held(lamp)]).toEqual([[], []])
  })

  const [adding, [change], [deletion]] = ways[kind] ?? wayOfLamps
  const faults = adding.flatMap((name): [string, Fault][] =>
    name.startsWith('/')
      ? [[name, { refuse: 1 }]]
      : [
          [name, { refuse: -1 }],
          [name, { silent: true }],
        ],
  )

  test.each(faults)('after trouble at %s who saves once more has one alarm: %o', async (name, fault) => {
    const { alarms, lamp } = await connect(kind)
    world.faults.set(name, fault)
    const alarm = { ...alarms.first(), hour: 6, days: 31 }
    expect(await soon(alarms.save(alarm), 60_000)).not.toBe('done')
    world.faults.clear()
    expect(await soon(alarms.save(alarm))).toBe('done')
    expect(await own(alarms)).toMatchObject([{ hour: 6, days: 31 }])
    expect(held(lamp)).toMatchObject([{ hour: 6, days: 31 }])
  })

  test('one that could not be switched off or deleted still rings', async () => {
    const { alarms, lamp } = await connect(kind)
    await soon(alarms.save({ ...alarms.first(), days: 127 }))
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
])('a %s, whose alarms nobody can read, rings as its list says', (kind, object) => {
  const messages = [
    ...['add', 'update', 'del'].map((what) => `/pro/scene/clock/${what}`),
    ...['colockConfig', 'clockOperation'].map((name) => `${object}.${name}`),
  ]
  const mishaps: [string, Fault][] = [
    ['refused', { refuse: 1 }],
    ['unheard', { silent: true }],
    ['obeyed without an answer', { lost: true }],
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
    await carryOut(alarms.save({ ...alarms.first(), days: 127, hour: 5 }))
    world.faults.set(message, fault, 2)
    await carryOut(alarms.save({ ...alarms.first(), days: 127, hour: 6 }))
    const [five] = (await soon(alarms.load())) as Alarm[]
    await carryOut(change({ ...five, on: false }))
    await carryOut(change({ ...five, on: true }))
    await carryOut(alarms.remove(five))
    world.faults.clear()
    lamp.radio.drop()
    await soon(link.connect(), 10_000)
    await isListed()
  })
})

test.each(lamps)('twenty drops in a night light no %s', async (kind) => {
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
