import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { WifiLamp } from '../../../sim/devices/lamps/wifiLamp'
import type { Fault } from '../../../sim/faults'
import { identityOf, type Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import type { BoundDevice } from '../kinds/boundDevice'
import type { Alarm, Alarms } from './alarms'
import type { Controls } from './controls'
import type { Light, Shine } from './light'
import type { SleepAid } from './sleepAid'

let world: World

const deviceOf = (kind: Kind): BoundDevice => {
  const { deviceId, deviceName, deviceType, deviceMac } = identityOf(kind)
  return { deviceId, deviceName, deviceType, macAddr: deviceMac }
}

async function connect(kind: Kind) {
  const device = deviceOf(kind)
  const { devices } = world.server
  if (!devices.holdings(device.deviceId).length) devices.bind(ANNA, { ...device, deviceVersion: '1.05' })
  const { controlsOf, loadFamilies } = await import('./controls')
  await loadFamilies([device])
  const controls = controlsOf(device) as Controls & { light: Light; sleepAid: SleepAid; alarms: Alarms }
  controls.link.connect()
  await pass(5000)
  expect(controls.link.state).toBe('connected')
  return { ...controls, lamp: world.devices.find<WifiLamp>(device.deviceName) }
}

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  await signIn(world)
})

const ANNA = 1001
const MINUTE = 60_000

/** Each lamp with the operations that carry its light and its sleep aid. */
const lamps: [kind: Kind, light: string, sleepAid: string][] = [
  ['QL461E', 'lightOperation', 'sleepAidOperation'],
  ['QL461A', 'lightOperation', 'sleepAidOperation'],
]

const faults: [name: string, fault: Fault][] = [
  ['refused', { refuse: 16 }],
  ['not heard', { silent: true }],
  ['obeyed late', { late: 4000 }],
  ['obeyed without an answer', { lost: true }],
]

describe.each(lamps)('the light of a %s', (kind, operation) => {
  const green: Partial<Shine> = { palette: 'colour', colour: { r: 0, g: 255, b: 0, w: 9 }, brightness: 60 }

  test('lights as it last did, in a preset or in a colour of one’s own', async () => {
    const { light, lamp } = await connect(kind)
    await soon(light.set({ palette: 'presets', preset: 4 }))
    await soon(light.set(green))
    await soon(light.set({ lit: false }))
    expect([lamp.state.shines, light.now.lit]).toEqual(['off', false])
    expect(await soon(light.set({ lit: true }))).toBe('done')
    expect(lamp.state).toMatchObject({ shines: 'light', colour: green.colour, brightness: 60 })
    await soon(light.set({ lit: true, palette: 'presets' }))
    expect(light.now).toMatchObject({ lit: true, palette: 'presets', preset: 4, colour: green.colour })
  })

  test.each(faults)('%s: afterwards the screen says what the lamp does', async (_, fault) => {
    const { light, lamp } = await connect(kind)
    world.faults.set(`${lamp.state.deviceName}.${operation}`, fault, 1)
    await soon(light.set(green), 10_000)
    expect(light.now.lit).toBe(lamp.state.shines === 'light')
    if (light.now.lit) expect(light.now).toMatchObject(green)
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

describe.each(lamps)('the sleep aid of a %s', (kind, _, operation) => {
  test('begins with all that the lamp has, and ends by itself', async () => {
    const { sleepAid, lamp } = await connect(kind)
    const music = Boolean(sleepAid.music)
    await soon(sleepAid.set({ minutes: 15 }))
    expect(lamp.state.shines).toBe('off')
    expect(await soon(sleepAid.begin())).toBe('done')
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['sleepAid', music])
    expect(sleepAid.now).toMatchObject({ light: true, music, minutes: 15 })
    await pass(14 * MINUTE)
    expect(lamp.state.shines).toBe('sleepAid')
    await pass(2 * MINUTE)
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['off', false])
    expect(sleepAid.now).toMatchObject({ light: false, music: false })
  })

  test.each(faults)('%s: afterwards the screen says what the lamp does', async (_, fault) => {
    const { sleepAid, lamp } = await connect(kind)
    world.faults.set(`${lamp.state.deviceName}.${operation}`, fault, 1)
    await soon(sleepAid.begin(), 12_000)
    expect([sleepAid.now.light, sleepAid.now.music]).toEqual([lamp.state.shines === 'sleepAid', lamp.state.plays])
  })
})

describe.each(lamps)('the alarms of a %s', (kind) => {
  const own = async (alarms: Alarms) => (await soon(alarms.load())) as Alarm[]

  test('wake without the phone, once', async () => {
    const { alarms, lamp } = await connect(kind)
    expect(await own(alarms)).toEqual([])
    expect(await soon(alarms.save({ ...alarms.first(), hour: 6, minute: 30 }))).toBe('done')
    const [alarm] = await own(alarms)
    expect(alarm).toMatchObject({ on: true, hour: 6, minute: 30, days: 0 })
    await pass(9.4 * 60 * MINUTE)
    expect(lamp.state.shines).toBe('off')
    await pass(7 * MINUTE)
    expect([lamp.state.shines, lamp.state.plays]).toEqual(['alarm', Boolean(alarms.sounds)])
    await pass(24 * 60 * MINUTE)
    expect(lamp.state.shines).toBe('off')
  })

  test('what is changed while the lamp is away reaches it later', async () => {
    const { alarms, lamp } = await connect(kind)
    await soon(alarms.save({ ...alarms.first(), days: 127 }))
    const [alarm] = await own(alarms)
    lamp.pullPlug()
    await pass(1000)
    expect(await soon(alarms.save({ ...alarm, hour: 5 }))).toBe('stored')
    lamp.plugIn()
    await pass(15_000)
    expect(lamp.state.alarms).toMatchObject([{ hour: 5, days: 127 }])
    expect(await soon(alarms.remove(alarm))).toBe('done')
    expect([await own(alarms), lamp.state.alarms]).toEqual([[], []])
  })
})

test('twenty drops in a night light no lamp', async () => {
  const { light, lamp } = await connect('QL461E')
  await soon(light.set({ lit: true }))
  await soon(light.set({ lit: false }))
  const before = lamp.sent.length
  for (let drop = 0; drop < 20; drop++) {
    world.devices.server.closeNode(lamp)
    await pass(20 * 60_000)
  }
  const asked = new Set(lamp.sent.slice(before).map(({ operation }) => operation))
  expect(asked).toEqual(new Set(['getWorkMode', 'syncLang']))
  expect(lamp.state.shines).toBe('off')
})
