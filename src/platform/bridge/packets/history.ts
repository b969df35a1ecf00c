import { fields, UINT32, USHORT } from './forms'

/** The most minutes that fit into one answer. */
const PART = 50

const request = fields({ startTime: UINT32, first: UINT32, count: USHORT })

export interface History {
  startTime: number
  /** Minutes on record. */
  recordCount: number
}

/** The requests that together fetch one night. */
export const historyRequests = ({ startTime, recordCount }: History, items: number[] = []): number[][] =>
  Array.from({ length: Math.ceil(recordCount / PART) }, (_, part) => {
    const first = PART * part
    return [...request.write({ startTime, first, count: Math.min(PART, recordCount - first) }), ...items]
  })

/** The layout of monitors that also measure the bedroom's air. */
const WITH_AIR = 22
const RATES = [0, 1, 2, 3]
const AIR = [10, 11]

/** The number of values in a minute, then the type and the length of each. */
export function itemList(layout?: number): number[] {
  const types = layout === WITH_AIR ? [...RATES, ...AIR] : RATES
  return [types.length, ...types.flatMap((type) => [type, 1])]
}

/** A night as it came, packet by packet. */
export interface Block {
  data: number[][]
  startTime: number
  finishMode: number
}

/** The bytes before the minutes in each packet. */
const HEAD = 20
const HEAD_WITH_AIR = 24

/** Joins the minutes of each night into one list. Nights after a missing one can't be used. */
export function joinBlocks(blocks: (Block | undefined)[], layout?: number) {
  const head = layout === WITH_AIR ? HEAD_WITH_AIR : HEAD
  const missing = blocks.findIndex((block) => !block)
  const whole = (missing < 0 ? blocks : blocks.slice(0, missing)) as Block[]
  return whole.map(({ data, ...about }) => ({ ...about, data: data.flatMap((packet) => packet.slice(head)) }))
}
