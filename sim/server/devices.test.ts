/*
 * Checks binding, snoring and scene roles through requests, as an app would send them, and looks
 * into the server directly only for the users of the sides. Each test gets a new world with three
 * logged-in clients, because the tests change bindings. In that world Anna has the left and Ben
 * the right side of the same mattress, while Chloe has no device.
 */
import { beforeEach, expect, test } from 'vitest'
import { openWorld } from '../../tests/world'
import type { World } from '../world'
import { Client } from './testClient'

const mattress = { deviceId: '38000001', deviceType: 38 }
const binding = {
  ...mattress,
  deviceName: 'R600000000038',
  deviceVersion: '1.50',
  leftRight: 1,
  deviceSingleORDouble: 'double',
}
const BIND = 'POST /pro/account/device/bind'

let world: World
let anna: Client
let ben: Client
let chloe: Client

beforeEach(async () => {
  world = openWorld('2025-05-01T22:00')
  const clients = [new Client(world), new Client(world), new Client(world)]
  ;[anna, ben, chloe] = clients
  await anna.logIn('anna@example.com', 'moonlight1')
  await ben.logIn('ben@example.com', 'starlight2')
  await chloe.logIn('chloe@example.com', 'clairdelune4')
})

/**
 * The types come in the order of binding, oldest first, so the expected lists depend on that
 * order.
 */
const kinds = async (client: Client) => {
  const { data } = await client.ask<{ deviceType: number }[]>('GET /pro/account/device/info')
  return data.map(({ deviceType }) => deviceType)
}

test('binding a side of a bed that is in use replaces its user, and not the user of the other side', async () => {
  // Ben already has a device of type 38. That is refused before the sides are compared, even
  // though the side is his own.
  expect(await ben.ask(BIND, binding)).toMatchObject({ status: 2015 })
  expect(await chloe.ask(BIND, binding)).toMatchObject({ status: 0 })
  expect([await kinds(anna), await kinds(ben), await kinds(chloe)]).toEqual([[38, 20489, 41, 53, 11], [], [38]])
  // Side 0 is still Anna, 1001, and side 1 has passed from Ben to Chloe, 1004.
  expect([0, 1].map((side) => world.server.devices.userOn('38000001', side))).toEqual([1001, 1004])
  expect(await ben.ask('POST /pro/account/device/unbind', mattress)).toMatchObject({ status: 2025 })
})

test('binding a bed for one user unbinds both earlier users', async () => {
  // Side 0 alone would replace only Anna. It is "single" that makes `bind` drop Ben on side 1 as
  // well.
  await chloe.ask(BIND, { ...binding, leftRight: 0, deviceSingleORDouble: 'single' })
  expect([await kinds(anna), await kinds(ben)]).toEqual([[20489, 41, 53, 11], []])
  // An array in `toMatchObject` must have the same length, so the one entry also shows that both
  // earlier bindings are gone.
  expect(await anna.ask('POST /pro/account/device/deviceBindInfo', mattress)).toMatchObject({
    data: { deviceInfo: { useTypeFlag: 1, useType: 1 }, bindInfo: [{ leftRight: 0 }] },
  })
})

test('a mattress detects the snoring of one side at a time', async () => {
  const snores = async () => {
    const { data } = await anna.ask<{ bindInfo: { snoreFlag: number }[] }>(
      'POST /pro/account/device/deviceBindInfo',
      mattress,
    )
    // Anna's flag comes first, since her binding is the older one.
    return data.bindInfo.map(({ snoreFlag }) => snoreFlag)
  }
  await anna.ask('POST /pro/account/device/snore/update', { ...mattress, snoreFlag: 1 })
  expect(await snores()).toEqual([1, 0])
  // Ben's request must also clear Anna's flag: [1, 0] becomes [0, 1] and not [1, 1].
  await ben.ask('POST /pro/account/device/snore/update', { ...mattress, snoreFlag: 1 })
  expect(await snores()).toEqual([0, 1])
})

test('for a new user the phone has all roles until a device takes one', async () => {
  const roles = async () => {
    const { data } = await chloe.ask<{ sceneBase: { devices: object[] }; deviceConfigs: object }[]>(
      'POST /pro/scene/info',
      { sceneId: 100 },
    )
    return data[0]
  }
  // While the phone has a role, the type is -1 and the user's id, here 1004, takes the place of a
  // device id.
  expect(await roles()).toMatchObject({
    sceneBase: {
      sceneId: 100,
      devices: [
        { deviceRole: 'monitor', deviceType: -1, deviceId: '1004' },
        { deviceRole: 'sleepAid', deviceType: -1, deviceId: '1004' },
      ],
    },
    deviceConfigs: { 'sleepAid-1004': { aidingTime: 30 } },
  })
  const monitor = { ...mattress, deviceRole: 'monitor', sceneId: 100, sceneSubId: 0 }
  await chloe.ask('POST /pro/scene/update', { scene: { sceneId: 100, devices: [monitor] } })
  // `toEqual` allows no further entry: the saved list replaces both entries of the phone, also the
  // one for `sleepAid`.
  expect((await roles()).sceneBase.devices).toEqual([monitor])
})
