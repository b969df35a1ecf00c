import type { Topic } from '../../src/platform/bridge/topics'

/** Where the phone only has to say what is so: without a word it isn't. */
const yesOrNothing: string[] = [
  'audioPlay/info',
  'ble/status',
  'imageRes/get',
  'imageRes/permission',
  'other/checkAppVersion',
  'other/timeMode',
] satisfies Topic[]

/** An answer with no more in it than the real phone must give. */
export function asPromised(topic: string, answer: unknown): unknown {
  if (!answer || !yesOrNothing.includes(topic)) return answer
  // The player's state 0 means that it plays.
  return Object.fromEntries(Object.entries(answer).filter(([name, value]) => value !== 0 || name === 'state'))
}
