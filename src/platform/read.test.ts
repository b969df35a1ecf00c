/*
 * Tests the readers for data from the server, the phone and the kit, first with careless input and
 * then with single examples. The readers are merged into one object by name, where the examples
 * look them up. The first test also covers the tables that are found in `kit/`, so it reaches
 * readers that the merged object doesn't name.
 */
import { expect, test } from 'vitest'
import { notices, requests } from './bridge/topics'
import { sensors, wifiSetup } from './kit/bluetoothApi'
import { monitorTcp } from './kit/monitorTcpApi'
import { nodeSearch } from './kit/sockets'
import type { Reader } from './read'
import { paths } from './server/paths'

/**
 * The entries of `paths` and `requests` hold their reader in `read`, while the tables spread below
 * consist of readers themselves. If a name occurs twice, the later reader replaces the earlier
 * one, and the examples then test only the later.
 */
const rows = Object.entries({ ...paths, ...requests }).map(([name, { read }]) => [name, read])
const readers: Record<string, Reader<unknown>> = {
  ...Object.fromEntries(rows),
  ...notices,
  ...nodeSearch,
  ...monitorTcp,
  ...sensors,
  ...wifiSetup,
}

/** Finds all tables of readers in `kit/`, so that a new one is tested too. */
const isTable = (found: object) => Object.values(found).every((member) => typeof member === 'function')
/**
 * Vite resolves the pattern when it transforms this module, so it must be written out literally.
 * `eager` makes the modules available at once, without an `await`. The second pattern leaves out
 * test files, whose import would register their tests here.
 */
const kits = import.meta.glob<Record<string, object>>(['./kit/*.ts', '!**/*.test.ts'], { eager: true })
/**
 * An export counts as a table if all its members are functions, as with `sender` in `tcpApi.ts`. A
 * plain function has no members of its own, so it passes too but adds no readers. An exported
 * object of functions that aren't readers would also be called by the test below.
 */
const tables = Object.values(kits).flatMap((kit) => Object.values(kit).filter(isTable))

test('no reader throws, whatever it is given', () => {
  // Missing data, values of the wrong type, a list with an empty entry, and records whose members
  // are missing or null.
  const careless = [undefined, null, '', 'oops', 0, false, [], [null], {}, { data: null }]
  const all: Reader<unknown>[] = [readers, ...tables].flatMap((table) => Object.values(table))
  // Makes sure that the search finds tables at all. With an empty result the loop would still
  // pass, on the merged readers alone.
  expect(tables).toContain(monitorTcp)
  // Only throwing counts here. What a reader returns for such input is up to the examples below.
  for (const read of all) expect(() => careless.map(read)).not.toThrow()
})

/**
 * The id comes as a number, and the numbers come as text: the reader must turn 38000001 into
 * "38000001" and "38" into 38. The expected `snoreFlag: undefined` also matches a record without
 * that member, since `toEqual` doesn't tell the two apart.
 */
const bed = { deviceId: 38000001, deviceName: 'R600000000038', deviceType: '38', leftRight: '1', snoreFlag: null }

/** `undefined` means unreadable: an answer then counts as a failure, and a push is dropped. */
test.each<[name: string, given: unknown, read: unknown]>([
  ['countryCode', null, {}],
  ['login', null, undefined],
  ['login', { sid: 'S1' }, undefined],
  ['register', { user: null }, undefined],
  ['editPersonInfo', { nickname: 'Anna', height: 168 }, { nickname: 'Anna', height: '168' }],
  ['getSleepRemindTime', { remind: null }, {}],
  ['friendList', null, undefined],
  ['friendList', {}, { friends: [] }],
  ['friendList', { friends: 'none' }, undefined],
  ['bindDeviceList', null, undefined],
  ['bindDeviceList', [], []],
  ['bindDeviceList', 'oops', undefined],
  ['bindDeviceList', [{}], undefined],
  [
    'bindDeviceList',
    [null, bed],
    [{ ...bed, deviceId: '38000001', deviceType: 38, leftRight: 1, snoreFlag: undefined }],
  ],
  ['getBindUserInfo', null, { userId: 0, nickname: '', avatar: '', gender: 0 }],
  [
    'getDeviceBindInfo',
    { deviceInfo: { useTypeFlag: true, useType: 2 } },
    expect.objectContaining({ deviceInfo: { useTypeFlag: true, useType: 2 } }),
  ],
  ['aromaLightAlarms', undefined, []],
  ['deviceSettings', { wave: null }, {}],
  ['sceneInfo', [{ sceneBase: { sceneId: '100' } }], [{ sceneBase: { sceneId: 100, devices: [] } }]],
  ['updateSceneInfo', undefined, null],
  ['userLastReportSummery', null, {}],
  ['userLastReportSummery', { originStartTime: 1746370500000 }, {}],
  ['userLastReportSummery', { originStartTime: '1746370500' }, { originStartTime: 1746370500 }],
  [
    'historyDemo',
    { lastestDayReport: [{ dataDate: '2025/05/01' }] },
    expect.objectContaining({ lastestDayReport: [] }),
  ],
  ['getAlbumsPtoB', {}, { recordList: [] }],
  ['pageDescription', {}, undefined],

  ['page/back', null, null],
  ['secure/get', null, undefined],
  ['other/getUUID', { UUID: '' }, undefined],
  ['network/data', { status: '200', header: null }, { status: 200, header: {} }],
  ['file/exist', {}, { data: [] }],
  ['audioPlay/changed', { id: 7 }, undefined],

  ['getIP', { ip: '', port: 9100 }, undefined],
  ['getDeviceCollectStatus', undefined, undefined],
  ['registerRealDataCallback', { deviceType: '38' }, { deviceType: 38, serialNumber: 0, realDataList: [] }],
  [
    'registerRealDataCallback',
    { deviceType: 38, realDataList: [null, { heartRate: 61 }] },
    expect.objectContaining({ realDataList: [] }),
  ],
])('%s reads %j as %j', (name, given, read) => expect(readers[name](given)).toEqual(read))
