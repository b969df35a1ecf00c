import { afterEach, expect, test, vi } from 'vitest'
import { paths } from './server/paths'

afterEach(() => {
  vi.useRealTimers()
})

const rows = { ...paths }
const careless = [undefined, null, '', 'oops', 0, false, [], [null], {}, { data: null }]

test.each(Object.keys(rows) as (keyof typeof rows)[])('%s can be read whatever comes', (name) => {
  const { read } = rows[name]
  for (const given of careless) expect(() => read(given)).not.toThrow()
})

const bed = { deviceId: 38000001, deviceName: 'R600000000038', deviceType: '38', leftRight: '1', snoreFlag: null }

/** Nothing: the answer counts as a failure. */
test.each<[name: keyof typeof rows, given: unknown, read: unknown]>([
  ['countryCode', null, {}],
  ['login', null, undefined],
  ['login', { sid: 'S1' }, undefined],
  ['register', { user: null }, undefined],
  ['editPersonInfo', undefined, undefined],
  ['getSleepRemindTime', { remind: null }, {}],
  ['friendList', null, { friends: [] }],
  ['friendList', { friends: 'none' }, undefined],
  ['bindDeviceList', null, []],
  ['bindDeviceList', 'oops', undefined],
  [
    'bindDeviceList',
    [null, bed],
    [{ ...bed, deviceId: '38000001', deviceType: 38, leftRight: 1, snoreFlag: undefined }],
  ],
  ['getBindUserInfo', {}, undefined],
  ['sceneInfo', null, []],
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
])('%s reads %j as %j', (name, given, read) => expect(rows[name].read(given)).toEqual(read))
