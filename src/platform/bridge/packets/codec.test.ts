/*
 * Pins the bytes that `createData` writes for the monitor and the values that `parseData` reads
 * from it. Both look the type up in `messages`, whose forms set the order and width of the fields.
 */
import { expect, test } from 'vitest'
import { createData, parseData } from './codec'

// The 30 bytes are 13 + 4 + 5 + 4 + 4. A negative zone goes out in two's complement: -60 ends in
// 256 - 60 = 196.
test.each([
  [0, [0, 0, 0, 0]],
  [-60, [255, 255, 255, 196]],
])('the time goes out in 30 bytes, %i seconds east of UTC', (timezone, zone) => {
  const sent = createData('00', { text: 'AB', timestamp: 1, group: [2, 2, 4, 3, 4], number: 2, timezone })
  const text = [65, 66, ...Array(11).fill(0)]
  const payload = [...text, 0, 0, 0, 1, 2, 2, 4, 3, 4, 0, 0, 0, 2, ...zone]
  expect(sent).toEqual({ frameType: 2, messageType: 0, payload })
})

// Start time, first minute and count take 4 + 4 + 2 bytes. `0C` stops there, hence the slice to
// 10; `0B` adds the item list.
test('a night is requested in parts of 50 minutes', () => {
  const { payload } = createData('0B', { startTime: 256, recordCount: 120, layout: 22 })
  const items = [6, 0, 1, 1, 1, 2, 1, 3, 1, 10, 1, 11, 1]
  const part = (first: number, count: number) => [0, 0, 1, 0, 0, 0, 0, first, 0, count, ...items]
  expect(payload).toEqual([part(0, 50), part(50, 50), part(100, 20)])
  expect(createData('0C', { startTime: 256, recordCount: 50 }).payload).toEqual([part(0, 50).slice(0, 10)])
})

// The 20 nines fill the packet's head, which is cut off. The gap also costs the block after it.
test('a night is joined up to the first gap', () => {
  const block = (...minutes: number[]) => ({
    data: minutes.map((minute) => [...Array(20).fill(9), minute]),
    startTime: 1,
    finishMode: 0,
  })
  const joined = parseData('0C', { blocks: [block(1, 2), undefined, block(3)] })
  expect(joined).toEqual({ ok: true, data: [{ data: [1, 2], startTime: 1, finishMode: 0 }] })
})

test('a long value is announced, and then sent in pieces', () => {
  expect(createData('15', [0, [1, 2, 3, 4, 5, 6, 7]]).payload).toEqual([
    ...[0, 1, 2, 3, 4],
    ...[0, 0, 0, 5, 0, 0, 0, 6, 0, 0, 0, 7],
  ])
  expect(createData('15', [1, 258, 3, [7, 8]]).payload).toEqual([1, 0, 0, 1, 2, 0, 3, 7, 8])
})

// `1A` needs a byte after the status, so a lone 0 fails despite its success text. `19` accepts it,
// and reads the missing code as 0.
test.each([
  ['1A', [0, 1], { ok: true, data: { state: 1 } }],
  ['1A', [0], { ok: false, status: 0, errMsg: { code: '0x00', msg: '成功' } }],
  ['1A', [3], { ok: false, status: 3, errMsg: { code: '0x03', msg: '数据库异常' } }],
  ['1A', [], { ok: false }],
  ['19', [0], { ok: true, data: { code: 0 } }],
  ['24', [0, 1, 22, 30, 2, 28], { ok: true, data: { enable: 1, startHour: 22, startMinutes: 30, duration: 540 } }],
  [
    '05',
    [0, 2, 1, 80, 3, 0],
    {
      ok: true,
      data: {
        count: 2,
        state: [
          { stateType: 1, stateValue: 80 },
          { stateType: 3, stateValue: 0 },
        ],
      },
    },
  ],
] as const)('%s: %j is read', (type, given, reported) => {
  expect(parseData(type, [...given])).toEqual(reported)
})

// The head announces nine points, but only two are whole. The trailing 1 promises an item whose
// bytes lie past the end, which stops the loop.
test('each point of live data names its values, and an incomplete last point is dropped', () => {
  const head = [0, 0, 1, 0, 0, 60, 0, 9]
  const point = [2, 1, 1, 10, 2, 58, 1, 2]
  const detail = [
    ['01', 58],
    ['0a', 258],
  ]
  expect(parseData('07', [...head, ...point, ...point, 1])).toEqual({
    ok: true,
    data: { startTime: 256, interval: 60, detail: [detail, detail] },
  })
})
