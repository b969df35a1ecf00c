/*
 * Injects faults into the simulated kit and checks that the controls of a device still come to a
 * settled state: unlit, offline, or connected at the next try. `open` builds a new world with one
 * device. Each test then breaks one or more kit calls and reads the state of the link or the
 * light.
 */
import { expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import { deviceOf, give, openApp } from '../../../tests/nearby'
import { openWorld, pass, soon } from '../../../tests/world'
import type { Controls } from '../capabilities/controls'

async function open(kind: Kind) {
  const world = openWorld()
  const device = deviceOf(kind)
  give(world, [device])
  await openApp(world)
  const { controlsOf, loadFamilies } = await import('../capabilities/controlsOf')
  await loadFamilies([device])
  const { link, light } = controlsOf(device) as Required<Controls>
  return { world, link, light, connect: () => soon(link.connect(), 15_000) }
}

test.each<[Fault, why: RegExp]>([
  [{ refuse: 7 }, /^7$/],
  [{ throws: true }, /^-1 TypeError at faults\.ts:\d+:\d+$/],
])('a lamp with the fault %j isn’t shown as lit, and one line says why, without what was sent', async (fault, why) => {
  const { world, light, connect } = await open('QL461A')
  await connect()
  const lines: string[] = []
  vi.spyOn(console, 'warn').mockImplementation((...parts) => lines.push(parts.join(' ')))
  world.faults.set('qL461TcpApi.lightOperation', fault)
  await soon(light.set({ lit: true }))
  // Keeps what follows the prefix. A line without the prefix becomes undefined and fails the match
  // below, and a second line lands in `more`, which has to be empty.
  const [line, ...more] = lines.map((text) => text.split('kit lightOperation, kind 41, refused: ')[1])
  expect([light.state.lit, more]).toEqual([false, []])
  expect(line).toMatch(why)
})

test('a device that links and then stays silent is given up 18 seconds later', async () => {
  const { world, link } = await open('W318T')
  world.faults.set('w318tBleApi.getDeviceInfo', { silent: true })
  // Not awaited, because the test has to move the clock itself. The loop does so in steps of 100
  // ms until a link is held, so the 18 seconds count from the link and not from the call.
  link.connect()
  while (!world.kit.held().links) await pass(100)
  await pass(18_000)
  expect(link.state).toBe('offline')
})

test('a device whose connection can’t be opened or closed is out of reach, and connects at the next try', async () => {
  const { world, link, connect } = await open('W318T')
  // The 1 limits the fault to one call, and the spy below also throws once, so that the second
  // `connect` meets a working kit.
  world.faults.set('w318tBleApi.connectDevice', { throws: true }, 1)
  vi.spyOn(window.tallorbase.w318tBleApi, 'closeConnection').mockImplementationOnce(() => {
    throw new Error('no connection')
  })
  expect([await connect(), link.state]).toEqual([false, 'offline'])
  expect([await connect(), link.state]).toEqual([true, 'connected'])
})

test('a search that throws finds no device, and the next one does', async () => {
  const { link, connect } = await open('W318T')
  const { pillowBleApi } = window.tallorbase
  const { scanBleDevices } = pillowBleApi
  pillowBleApi.scanBleDevices = () => {
    throw new TypeError('no permission')
  }
  expect([await connect(), link.state]).toEqual([false, 'offline'])
  pillowBleApi.scanBleDevices = scanBleDevices
  expect([await connect(), link.state]).toEqual([true, 'connected'])
})
