import type { Topic } from '../../src/platform/bridge/topics'

/** In these answers the phone may leave out a field that is 0. */
const mayOmitZero: string[] = [
  'audioPlay/info',
  'ble/status',
  'imageRes/get',
  'imageRes/permission',
  'other/checkAppVersion',
  'other/timeMode',
] satisfies Topic[]

/** Reduces an answer to what the real phone must give. */
export function asPromised(topic: string, answer: unknown): unknown {
  if (!answer || !mayOmitZero.includes(topic)) return answer
  // The player's state 0 means that it plays.
  return Object.fromEntries(Object.entries(answer).filter(([name, value]) => value !== 0 || name === 'state'))
}
