import { fields, UINT32, USHORT } from './forms'

/** Minutes that one answer holds. */
const PART = 50

const request = fields({ startTime: UINT32, first: UINT32, count: USHORT })

export interface History {
  startTime: number
  /** Minutes on record. */
  recordCount: number
}

/** A night is asked for in parts. */
export const historyRequests = ({ startTime, recordCount }: History, items: number[] = []): number[][] =>
  Array.from({ length: Math.ceil(recordCount / PART) }, (_, part) => {
    const first = PART * part
    return [...request.write({ startTime, first, count: Math.min(PART, recordCount - first) }), ...items]
  })

/** Monitors that feel the air of the bedroom have another layout. */
export const WITH_AIR = 22
const RATES = [0, 1, 2, 3]
const AIR = [10, 11]

/** How many values a minute has, then the type of each and its length. */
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

const HEAD = 20
const HEAD_WITH_AIR = 24

/** The minutes of each night in one list. What comes after a missing night is of no use. */
export function joinBlocks(blocks: (Block | undefined)[], layout?: number) {
  const head = layout === WITH_AIR ? HEAD_WITH_AIR : HEAD
  const missing = blocks.findIndex((block) => !block)
  const whole = (missing < 0 ? blocks : blocks.slice(0, missing)) as Block[]
  return whole.map(({ data, ...about }) => ({ ...about, data: data.flatMap((packet) => packet.slice(head)) }))
}
